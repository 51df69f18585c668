import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, type PluginKey } from "@tiptap/pm/state";
import { DecorationSet, type EditorView } from "@tiptap/pm/view";
import { createDelay } from "../../state/project/delay";
import { blocksNearView, marksNearView } from "./blocksNearView";

export interface CheckOptions {
  readonly key: PluginKey<DecorationSet>;
  /** The author has to pause this long. */
  readonly pauseMs: number;
  /** What the check goes by. A change there calls for another check. */
  readonly store: { subscribe(listener: () => void): () => void };
  readonly followsCaret?: boolean;
  /** Begins to check one editor. */
  start(again: () => void): TextCheck;
}

export interface TextCheck {
  /** The marks for these blocks of the text. */
  look(state: EditorState, blocks: ReadonlySet<Node>): DecorationSet | Promise<DecorationSet>;
  destroy?(): void;
}

/**
 * Lays marks on the text each time the author pauses; until then the old ones move with their words.
 * Only what is near the view is looked at and marked, so the length of the text costs nothing.
 */
export function checkPlugin({ key, pauseMs, store, followsCaret, start }: CheckOptions): Plugin<DecorationSet> {
  function keepChecking(view: EditorView) {
    const life = new AbortController();
    const delay = createDelay(check);
    const again = () => delay.start(pauseMs);
    const { look, destroy } = start(again);
    const unsubscribe = store.subscribe(again);
    let newest = 0;

    async function check(): Promise<void> {
      const pass = ++newest;
      const { state } = view;
      const found = await look(state, blocksNearView(view));
      const isInTime = pass === newest && !life.signal.aborted && view.state.doc === state.doc;
      const marks = isInTime ? marksNearView(view, found) : found;
      if (isInTime && !isSameSet(marks, key.getState(view.state))) view.dispatch(view.state.tr.setMeta(key, marks));
    }

    function onScroll({ target }: Event): void {
      if (target instanceof globalThis.Node && target.contains(view.dom)) again();
    }

    document.addEventListener("scroll", onScroll, { capture: true, signal: life.signal });
    again();
    return {
      update({ state }: EditorView, before: EditorState) {
        const hasMoved = followsCaret && state.selection.head !== before.selection.head;
        if (state.doc !== before.doc || hasMoved) again();
      },
      destroy() {
        life.abort();
        delay.stop();
        unsubscribe();
        destroy?.();
      },
    };
  }

  return new Plugin({
    key,
    state: {
      init: () => DecorationSet.empty,
      apply: (tr, marks) => tr.getMeta(key) ?? marks.map(tr.mapping, tr.doc),
    },
    props: { decorations: (state) => key.getState(state) },
    view: keepChecking,
  });
}

/** Mostly a pause brings nothing new, and then the text need not be gone through. The toolkit leaves `eq` out of its types. */
function isSameSet(marks: DecorationSet, shown: DecorationSet | undefined): boolean {
  return (marks as unknown as { eq(other: unknown): boolean }).eq(shown);
}
