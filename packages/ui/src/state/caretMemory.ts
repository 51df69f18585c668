import type { CaretSpot } from "@marlevo/core";
import { createDelay } from "./project/delay";
import type { ProjectState } from "./projectState";
import { isManuscriptScene, rememberCaret, savedCaretSpot } from "./writingPositions";

const CARET_RESTS_MS = 300;

export interface CaretMemory {
  /** Where the author was in a scene. */
  readonly spotIn: (nodeId: string) => CaretSpot | null;
  readonly keep: (nodeId: string, spot: CaretSpot) => void;
  /** The same for a scene that the author has left: it does not become the one to come back to. */
  readonly move: (nodeId: string, spot: CaretSpot) => void;
  readonly write: () => void;
}

/** One for all screens: the next one asks for the place before the last one is told to go. */
export function createCaretMemory({ get }: { readonly get: () => ProjectState }): CaretMemory {
  const later = createDelay(write);
  let latest: { readonly nodeId: string; readonly spot: CaretSpot } | null = null;
  let written = "";

  function write(): void {
    later.stop();
    const { manifest } = get();
    if (latest && manifest) {
      const { nodeId, spot } = latest;
      rememberCaret(manifest.id, nodeId, spot, isManuscriptScene(manifest.binder, nodeId));
      written = nodeId;
    }
    latest = null;
  }

  return {
    write,
    keep(nodeId, spot) {
      if (latest?.nodeId !== nodeId) write(); // of the scene that was left a moment ago
      latest = { nodeId, spot };
      if (written === nodeId) later.start(CARET_RESTS_MS);
      else write(); // a key may lead back to the manuscript at once, and this is now its scene
    },
    move(nodeId, spot) {
      write(); // or an older place would follow
      rememberCaret(get().manifest?.id ?? "", nodeId, spot, false);
    },
    spotIn(nodeId) {
      write();
      return savedCaretSpot(get().manifest?.id ?? "", nodeId);
    },
  };
}
