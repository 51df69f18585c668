import { createContext, useContext } from "react";
import { useStore } from "zustand";
import type { ProjectController } from "./projectController";
import type { ProjectState } from "./projectState";

/** The frame puts the window's one controller here. */
export const ProjectContext = createContext<ProjectController | null>(null);

export function useController(): ProjectController {
  const controller = useContext(ProjectContext);
  if (!controller) throw new Error("This component stands outside ProjectContext.");
  return controller;
}

/** Draws again when the selected part is another one; select what is there already, don't build it. */
export function useProject<Part>(select: (state: ProjectState) => Part): Part {
  return useStore(useController().store, select);
}
