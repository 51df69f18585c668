import type { LayoutBundle, LayoutPage } from "@marlevo/core";
import {
  ensureOwnPageStyle,
  type Flow,
  type FlowOffset,
  hideStoryFrame,
  pageOfSlot,
  parseBlockId,
  restoreStoryFrame,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { useEffect, useRef } from "react";
import type { ChangeLayout, Frames } from "../frames/useFrames";
import type { Writing } from "./useWriting";

/** Where the text before a page ends; without an offset, behind the whole block. */
export interface PageBoundary {
  readonly blockId: string;
  readonly offset: StoryCaret["offset"] | null;
}

/** An empty paragraph that was put into the text for a page of its own. */
export interface OwnParagraph {
  readonly blockId: string;
  /** Takes it out of the text again. false when it couldn't, which the author has been told. */
  readonly takeBack: () => Promise<boolean>;
}

export interface EmptyPages {
  readonly isReady: boolean;
  readonly write: (page: number) => Promise<void>;
  /** Ends the writing as if nothing had been written. A page that was empty when it began is empty again. */
  readonly cancel: () => Promise<void>;
  /** The author takes back more than was typed. */
  readonly undo: () => void;
}

/** Writes on a page that was put in empty: a paragraph of its own takes it, and the text goes on behind. */
export function useEmptyPages(
  { pages }: LayoutBundle,
  loop: { readonly flow: Flow; readonly isFlowing: boolean },
  writing: Writing,
  frames: Frames,
  change: ChangeLayout,
  /** null when it couldn't be written, which the author has been told. */
  insertParagraph: (boundary: PageBoundary) => Promise<OwnParagraph | null>,
): EmptyPages {
  const isBusy = useRef(false);
  const begun = useRef<{ readonly paragraph: OwnParagraph; readonly before: LayoutPage } | null>(null);
  const sceneId = writing.editorProps?.sceneId;
  useEffect(
    () => () => {
      // What was written in the scene that is left stays.
      if (parseBlockId(begun.current?.paragraph.blockId ?? "")?.nodeId === sceneId) begun.current = null;
    },
    [sceneId],
  );

  async function cancel(): Promise<void> {
    const page = begun.current;
    writing.cancel();
    if (await page?.paragraph.takeBack()) change((bundle) => (page ? hideStoryFrame(bundle, page.before) : bundle));
  }

  return {
    isReady: !loop.isFlowing,
    async write(page) {
      const boundary = textEndBefore(loop.flow, page);
      const before = pages[page];
      if (!boundary || !before || isBusy.current) return;
      isBusy.current = true;
      const paragraph = await insertParagraph(boundary).finally(() => {
        isBusy.current = false;
      });
      if (!paragraph) return;
      begun.current = { paragraph, before };
      frames.drop();
      change((bundle) => restoreStoryFrame(ensureOwnPageStyle(bundle), page));
      writing.goTo({ blockId: paragraph.blockId, offset: START });
    },
    cancel,
    undo: () => begun.current && void cancel(),
  };
}

const START = toPlain("", 0 as FlowOffset);

function textEndBefore({ blocks, plan, slots }: Flow, page: number): PageBoundary | null {
  const last = slots.findLast((slot, index) => slot.length > 0 && pageOfSlot(plan, index) < page)?.at(-1);
  if (!last) return blocks[0] ? { blockId: blocks[0].id, offset: START } : null;
  const { id, type, text } = last.block;
  return { blockId: id, offset: type === "sceneBreak" ? null : toPlain(text, last.end) };
}
