import {
  ensureOwnPageStyle,
  type Flow,
  type FlowOffset,
  pageOfSlot,
  restoreStoryFrame,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { useRef } from "react";
import type { ChangeLayout, Frames } from "../frames/useFrames";
import type { Writing } from "./useWriting";

/** Where the text before a page ends; without an offset, behind the whole block. */
export interface PageBoundary {
  readonly blockId: string;
  readonly offset: StoryCaret["offset"] | null;
}

export interface EmptyPages {
  readonly isReady: boolean;
  readonly write: (page: number) => Promise<void>;
}

/** Writes on a page that was put in empty: a paragraph of its own takes it, and the text goes on behind. */
export function useEmptyPages(
  loop: { readonly flow: Flow; readonly isFlowing: boolean },
  { goTo }: Writing,
  frames: Frames,
  change: ChangeLayout,
  /** Gives the id of the new paragraph, or null when it couldn't be written, which the author has been told. */
  insertParagraph: (boundary: PageBoundary) => Promise<string | null>,
): EmptyPages {
  const isBusy = useRef(false);
  return {
    isReady: !loop.isFlowing,
    async write(page) {
      const boundary = textEndBefore(loop.flow, page);
      if (!boundary || isBusy.current) return;
      isBusy.current = true;
      const blockId = await insertParagraph(boundary).finally(() => {
        isBusy.current = false;
      });
      if (!blockId) return;
      frames.drop();
      change((bundle) => restoreStoryFrame(ensureOwnPageStyle(bundle), page));
      goTo({ blockId, offset: START });
    },
  };
}

const START = toPlain("", 0 as FlowOffset);

function textEndBefore({ blocks, plan, slots }: Flow, page: number): PageBoundary | null {
  const last = slots.findLast((slot, index) => slot.length > 0 && pageOfSlot(plan, index) < page)?.at(-1);
  if (!last) return blocks[0] ? { blockId: blocks[0].id, offset: START } : null;
  const { id, type, text } = last.block;
  return { blockId: id, offset: type === "sceneBreak" ? null : toPlain(text, last.end) };
}
