import type { LayoutBundle } from "@marlevo/core";
import {
  beginsBlock,
  endsBlock,
  ensureOwnPageStyle,
  type Flow,
  type FlowOffset,
  hideStoryFrame,
  ownPageBlockId,
  pageOfSlot,
  parseBlockId,
  restoreStoryFrame,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { useEffect, useRef } from "react";
import { flushSync } from "react-dom";
import type { Frames } from "../frames/useFrames";
import { isWritable } from "./linesOf";
import type { Writing } from "./useWriting";

/** Where the text before a page ends; without an offset, behind the whole block. */
export interface PageBoundary {
  readonly blockId: string;
  readonly offset: StoryCaret["offset"] | null;
}

/** A page that was put in empty, and what becomes of it once it is written on. */
export interface FilledPage {
  readonly boundary: PageBoundary;
  readonly fill: (bundle: LayoutBundle) => LayoutBundle;
  readonly empty: (bundle: LayoutBundle) => LayoutBundle;
}

/**
 * Puts an empty paragraph for the page into the text, and lets the text into the page. Whoever does it takes both back in one
 * step, also when nothing was written. false when it couldn't, which the author has been told.
 */
export type FillPage = (page: FilledPage) => Promise<boolean>;

export interface EmptyPages {
  readonly isReady: boolean;
  readonly write: (page: number) => Promise<void>;
  /** The author takes back more than was typed. */
  readonly undo: () => void;
}

/** Writes on a page that was put in empty: a paragraph of its own takes it, and the text goes on behind. */
export function useEmptyPages(
  { pages }: LayoutBundle,
  loop: { readonly flow: Flow; readonly isFlowing: boolean },
  writing: Writing,
  frames: Frames,
  fillPage: FillPage,
): EmptyPages {
  const isBusy = useRef(false);
  const begun = useRef<string | null>(null);
  const sceneId = writing.editorProps?.sceneId;
  useEffect(
    () => () => {
      if (parseBlockId(begun.current ?? "")?.nodeId === sceneId) begun.current = null;
    },
    [sceneId],
  );

  return {
    isReady: !loop.isFlowing,
    async write(page) {
      const boundary = textEndBefore(loop.flow, page);
      const before = pages[page];
      const blockId = boundary && ownPageBlockId(boundary.blockId, boundary.offset);
      if (!blockId || !before || isBusy.current) return;
      isBusy.current = true;
      frames.drop();
      flushSync(writing.leave); // what was being written is a step of its own
      const open = writing.await({ blockId, offset: START });
      let isFilled = false;
      try {
        isFilled = await fillPage({
          boundary,
          fill: (bundle) => restoreStoryFrame(ensureOwnPageStyle(bundle), page),
          empty: (bundle) => hideStoryFrame(bundle, before),
        });
      } finally {
        isBusy.current = false;
        if (isFilled) begun.current = blockId;
        open(isFilled);
      }
    },
    undo: () => begun.current && writing.leave(),
  };
}

const START = toPlain("", 0 as FlowOffset);

/**
 * No paragraph is parted. One that would go on overleaf begins behind the page instead, which so is the one that was pressed;
 * only where nothing would be left before it but a title does it end first.
 */
function textEndBefore({ blocks, plan, slots }: Flow, page: number): PageBoundary | null {
  const slot = slots.findLast((slices, index) => slices.length > 0 && pageOfSlot(plan, index) < page);
  const [before, last] = [slot?.at(-2), slot?.at(-1)];
  if (!last) return blocks[0] ? { blockId: blocks[0].id, offset: START } : null;
  const canMove = before && isWritable(before.block) && !before.block.style.keepWithNext;
  const end = canMove && beginsBlock(last) && !endsBlock(last) ? before : last;
  return { blockId: end.block.id, offset: null };
}
