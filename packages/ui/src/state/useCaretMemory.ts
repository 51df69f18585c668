import { remembered } from "@marlevo/core";
import { useEffect } from "react";
import { createDelay } from "./project/delay";
import type { ProjectController } from "./projectController";
import { useController } from "./useProject";
import { type CaretSpot, isManuscriptScene, rememberCaret, savedCaretSpot } from "./writingPositions";

const CARET_RESTS_MS = 300;

export interface CaretMemory {
  /** Where the author was in a scene. */
  readonly spotIn: (nodeId: string) => CaretSpot | null;
  readonly keep: (nodeId: string, spot: CaretSpot) => void;
}

/** Keeps where the author writes in each scene. It is written down once the caret rests, and before anything closes. */
export function useCaretMemory(): CaretMemory {
  const controller = useController();
  const memory = memoryOf(controller);
  useEffect(() => {
    const forget = controller.registerTextBox(memory.write);
    return () => {
      forget();
      memory.write();
    };
  }, [controller, memory]);
  return memory;
}

/** One for all screens: the next one asks for the place before the last one is told to go. */
const memoryOf = remembered(({ store }: ProjectController) => {
  const later = createDelay(write);
  let latest: { readonly nodeId: string; readonly spot: CaretSpot } | null = null;
  let written = "";

  function write(): void {
    later.stop();
    const { manifest } = store.getState();
    if (latest && manifest) {
      const { nodeId, spot } = latest;
      rememberCaret(manifest.id, nodeId, spot, isManuscriptScene(manifest.binder, nodeId));
      written = nodeId;
    }
    latest = null;
  }

  return {
    write,
    keep(nodeId: string, spot: CaretSpot): void {
      if (latest?.nodeId !== nodeId) write(); // of the scene that was left a moment ago
      latest = { nodeId, spot };
      if (written === nodeId) later.start(CARET_RESTS_MS);
      else write(); // a key may lead back to the manuscript at once, and this is now its scene
    },
    spotIn(nodeId: string): CaretSpot | null {
      write();
      return savedCaretSpot(store.getState().manifest?.id ?? "", nodeId);
    },
  };
});
