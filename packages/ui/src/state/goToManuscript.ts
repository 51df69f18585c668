import type { ProjectController } from "./projectController";
import { useWorkspace } from "./workspace";
import { focusWriteEditor, requestWriteFocus, takeWriteFocus } from "./writeFocus";
import { isManuscriptScene, resumableScene } from "./writingPositions";

/** From anywhere in the project back to the sentence the author was writing. false when no project shows. */
export function goToManuscript(controller: ProjectController): boolean {
  const { screen, manifest, selectedId, glossaryView } = controller.store.getState();
  if (screen !== "project" || !manifest) return false;
  const { mode, mapSwitcherOpen, setMode, setMapSwitcherOpen } = useWorkspace.getState();
  const isTextShown = mode === "write" && !glossaryView;
  const selected = manifest.binder.find(({ id }) => id === selectedId);
  const isThere = isTextShown && selected?.kind === "text" && isManuscriptScene(manifest.binder, selected.id);
  const target = (isThere ? selected : resumableScene(manifest.id, manifest.binder))?.id ?? selectedId;

  if (target) requestWriteFocus(); // before anything shows: the editor looks for the request when it appears
  if (mapSwitcherOpen) setMapSwitcherOpen(false);
  if (target && glossaryView) controller.glossary.closeView();
  if (mode !== "write") setMode("write");
  if (!target) return true;

  if (target !== selectedId) void controller.select(target);
  else if (isTextShown && focusWriteEditor()) takeWriteFocus();
  return true;
}
