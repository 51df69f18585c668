import { findNameVariants, type NameCache, type NameIssue, remembered } from "@marlevo/core";
import { type Editor, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { type LanguageNames, useLanguageNames } from "../../state/languageNames";
import { decorationsByBlock } from "../decorationsByBlock";
import { textWithPlaces } from "../docText";
import { checkPlugin } from "./checkPlugin";
import "./languageMarks.css";

/** Underlines words that look like a misspelt name of the author's world. */
export const NameCheck = Extension.create({
  name: "nameCheck",
  addProseMirrorPlugins: () => [
    checkPlugin({ key, pauseMs: 500, store: useLanguageNames, followsCaret: true, start: () => ({ look }) }),
  ],
});

export interface MarkedName {
  readonly name: Pick<NameIssue, "found" | "expected">;
  readonly from: number;
  readonly to: number;
}

/** Of the names marked in the caret's block, the one that ends nearest to the caret. */
export function markedNameAtCaret({ state }: Editor): MarkedName | null {
  const { $head, head } = state.selection;
  const marks = $head.parent.isTextblock ? (key.getState(state)?.find($head.start(), $head.end()) ?? []) : [];
  const [nearest] = marks.sort((a, b) => Math.abs(a.to - head) - Math.abs(b.to - head));
  return nearest ? { name: nearest.spec, from: nearest.from, to: nearest.to } : null;
}

const key = new PluginKey<DecorationSet>("mlvNameCheck");

function look({ doc, selection }: EditorState, blocks: ReadonlySet<Node>): DecorationSet {
  const marksOf = marksWith(useLanguageNames.getState());
  const marks = decorationsByBlock(doc, (block) => (blocks.has(block) ? marksOf(block) : DecorationSet.empty));
  const atCaret = selection.empty ? marks.find(selection.head, selection.head) : []; // the word may still be growing
  const noNames = marks.find(undefined, undefined, ({ found }) => standsInSmallLetters(doc, found));
  return marks.remove([...atCaret, ...noNames]);
}

/** «Carta» at the start of a sentence is no slip for «Marta» where the text also speaks of «la carta». */
function standsInSmallLetters(doc: Node, word: string): boolean {
  const small = word.toLowerCase();
  const alone = new RegExp(`(?<!\\p{L})${small}(?!\\p{L})`, "u");
  return doc.children.some((block) => textOf(block).includes(small) && alone.test(textOf(block)));
}

/** Putting the text of a whole novel together at every pause would be felt. */
const textOf = remembered(({ textContent }: Node) => textContent);

const marksWith = remembered(({ entries, known, ignored }: LanguageNames) => {
  const cache: NameCache = new Map();
  const right = known.union(ignored);
  return remembered((block: Node) =>
    DecorationSet.create(block, findNameVariants(textWithPlaces(block), entries, right, cache).map(markOf)),
  );
});

function markOf({ from, to, ...name }: NameIssue): Decoration {
  return Decoration.inline(from, to, { class: "mlv-name-issue", title: `${name.found} → ${name.expected}` }, name);
}
