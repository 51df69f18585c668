import { type CaretSpot, makeLocator, type ProjectManifest } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { create } from "zustand";
import type { ProjectController } from "../state/projectController";
import { useWorkspace } from "../state/workspace";
import { currentWriteEditor, focusWriteEditor, requestWriteFocus } from "../state/writeFocus";
import { isManuscriptScene, rememberCaret } from "../state/writingPositions";
import { caretSpotOf, placeCaret } from "./caretSpot";

/** Where the author was writing before a search led them away. */
export interface ReturnSpot {
  readonly projectId: string;
  readonly nodeId: string;
  readonly caret: CaretSpot;
  /** In milliseconds. */
  readonly at: number;
}

/** The window holds one at most. */
export const useReturnSpot = create<{ readonly spot: ReturnSpot | null }>()(() => ({ spot: null }));

/** Searches follow one another; for so long the place before the first of them is the one to go back to. */
const RUN_OF_SEARCHES_MS = 900_000;

/** Call it before a search takes the author elsewhere. */
export function markReturnSpot(
  { store }: Pick<ProjectController, "store">,
  editor: Editor | null = currentWriteEditor(),
  now = Date.now(),
): void {
  const { manifest, editing, glossaryView } = store.getState();
  if (!manifest || !editing || glossaryView || !editor || editor.isDestroyed) return;
  const { spot } = useReturnSpot.getState();
  if (spot?.projectId === manifest.id && now - spot.at < RUN_OF_SEARCHES_MS) return;
  const caret = caretSpotOf(editor);
  if (caret) useReturnSpot.setState({ spot: { projectId: manifest.id, nodeId: editing.nodeId, caret, at: now } });
}

/** Call it when a search ends. Whoever stands where it began has nowhere to go back to, and writes on from there. */
export function forgetReachedSpot({ store }: Pick<ProjectController, "store">, editor = currentWriteEditor()): void {
  const { spot } = useReturnSpot.getState();
  const caret = editor && caretSpotOf(editor);
  if (!spot || !caret || spot.nodeId !== store.getState().editing?.nodeId) return;
  if (spot.caret.block === caret.block && spot.caret.offset === caret.offset) clearReturnSpot();
}

/** Not in another book, and not in the trash. */
export function isThere({ projectId, nodeId }: ReturnSpot, manifest: ProjectManifest | null): boolean {
  return manifest?.id === projectId && makeLocator(manifest.binder)(nodeId)?.alive === true;
}

export function clearReturnSpot(): void {
  useReturnSpot.setState({ spot: null });
}

/** false when there is nowhere to go back to in this project. */
export async function goBackToSpot({ store, select, glossary }: GoingBack): Promise<boolean> {
  const { spot } = useReturnSpot.getState();
  clearReturnSpot();
  const { manifest, editing, glossaryView } = store.getState();
  if (!spot || !manifest || !isThere(spot, manifest)) return false;

  const { mode, setMode } = useWorkspace.getState();
  const editor = currentWriteEditor();
  if (mode === "write" && !glossaryView && editing?.nodeId === spot.nodeId && editor && !editor.isDestroyed) {
    placeCaret(editor, spot.caret);
    return focusWriteEditor();
  }
  // Before anything shows: the next editor asks for both as it appears.
  rememberCaret(manifest.id, spot.nodeId, spot.caret, isManuscriptScene(manifest.binder, spot.nodeId));
  requestWriteFocus();
  if (mode !== "write") setMode("write");
  if (glossaryView) glossary.closeView();
  await select(spot.nodeId);
  return true;
}

type GoingBack = Pick<ProjectController, "store" | "select" | "glossary">;
