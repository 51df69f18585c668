import { Extension } from "@tiptap/core";
import type { ResolvedPos } from "@tiptap/pm/model";
import { Plugin, type PluginView } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";
import "./longText.css";
import { selectsAcrossSlots } from "./selectsAcrossSlots";

/**
 * At each key press the engine goes through all the text that can be edited: some 60 ms in a novel of 8,000 paragraphs.
 * So a long text hangs in stretches that the engine leaves out while they are out of sight. They are slots of a shadow
 * root: the paragraphs themselves stay side by side, as the toolkit and the engine's own editing need them.
 * The slots must be the root's own children, or nothing can be selected from one stretch into the next.
 */
export const LongText = Extension.create({
  name: "longText",
  addProseMirrorPlugins: () => [new Plugin({ view: keepStretches })],
  /** With the keyboard in the text, the engine takes seconds to put the caret among hundreds of blocks that have just changed. */
  dispatchTransaction({ transaction, next }) {
    const { view } = this.editor;
    const newBlocks = transaction.doc.childCount - transaction.before.childCount;
    const changes = Math.max(newBlocks, transaction.steps.length);
    if (changes < LONG_TEXT_BLOCKS || !view.dom.shadowRoot || !view.hasFocus()) return next(transaction);
    view.dom.blur();
    next(transaction);
    view.focus();
    if (transaction.scrolledIntoView) view.dispatch(view.state.tr.scrollIntoView());
  },
});

const LONG_TEXT_BLOCKS = 300;
const STRETCH_BLOCKS = 50;
const LETTERS_IN_A_LINE = 74;

/** Found out once, when the first long text opens. Without stretches the keys are slower, but none goes astray. */
let canStretch: boolean | undefined;

function keepStretches({ dom: text }: EditorView): PluginView {
  const changes = new MutationObserver(arrange);
  const stretchOf = new WeakMap<Element, HTMLSlotElement>(); // asking the engine would make it sort all blocks each time
  let stretches = new Map<HTMLSlotElement, readonly Element[]>();
  let root: ShadowRoot | undefined;
  let drawn: readonly (Element | null | undefined)[] = [];

  function arrange(): void {
    if (!root) {
      if (text.childElementCount < LONG_TEXT_BLOCKS) return;
      canStretch ??= selectsAcrossSlots();
      if (!canStretch) return;
      root = text.attachShadow({ mode: "open", slotAssignment: "manual" });
      changes.observe(text, { childList: true });
    }
    const before = stretches;
    stretches = sort();
    for (const slot of before.keys()) if (!stretches.has(slot)) slot.remove();
    let next = root.firstElementChild;
    for (const [slot, blocks] of stretches) {
      if (slot === next) next = slot.nextElementSibling;
      else root.insertBefore(slot, next);
      if (!isSame(blocks, before.get(slot))) slot.assign(...blocks);
    }
  }

  /** A block stays in its stretch. A new one joins the stretch above it, or begins another when that is full. */
  function sort(): Map<HTMLSlotElement, readonly Element[]> {
    const sorted = new Map<HTMLSlotElement, Element[]>();
    let slot: HTMLSlotElement | undefined;
    let blocks: Element[] = [];
    for (const block of text.children) {
      const own = stretchOf.get(block);
      const isElsewhere = own ? !sorted.has(own) : blocks.length >= STRETCH_BLOCKS;
      if (!slot || isElsewhere) {
        slot = own && !sorted.has(own) ? own : document.createElement("slot");
        blocks = [];
        sorted.set(slot, blocks);
      }
      stretchOf.set(block, slot);
      blocks.push(block);
    }
    for (const [slot, blocks] of sorted) if (!stretches.has(slot)) dress(slot, blocks);
    return sorted;
  }

  /** Keys act on a selection only when both its ends are drawn, and lead only to what is drawn, however far the author has scrolled. */
  function drawEnds({ state: { selection } }: EditorView): void {
    const head = slotAt(selection.$head);
    const ends = [slotAt(selection.$anchor), head, head?.previousElementSibling, head?.nextElementSibling];
    if (ends.every((slot, i) => slot === drawn[i])) return;
    for (const slot of drawn) slot?.part.remove("drawn");
    for (const slot of ends) slot?.part.add("drawn");
    drawn = ends;
  }

  function slotAt($place: ResolvedPos): Element | undefined {
    const block = text.children[$place.index(0)] ?? text.lastElementChild;
    return block ? stretchOf.get(block) : undefined;
  }

  arrange();
  return {
    update(view) {
      if (!root || changes.takeRecords().length > 0) arrange(); // now, before the toolkit looks where the caret is
      if (root) drawEnds(view);
    },
    destroy: () => changes.disconnect(),
  };
}

function dress(slot: HTMLSlotElement, blocks: readonly Element[]): void {
  slot.part.add("stretch");
  slot.style.containIntrinsicBlockSize = `auto ${linesOf(blocks)}lh`; // until it has been drawn once
}

function isSame(blocks: readonly Element[], others: readonly Element[] = []): boolean {
  return blocks.length === others.length && blocks.every((block, i) => block === others[i]);
}

function linesOf(blocks: readonly Element[]): number {
  return blocks.reduce((lines, { textContent }) => lines + Math.ceil((textContent.length + 1) / LETTERS_IN_A_LINE), 0);
}
