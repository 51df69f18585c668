import { matcherFor, remembered } from "@marlevo/core";
import { type Editor, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey, Selection, TextSelection, type Transaction } from "@tiptap/pm/state";
import { Transform } from "@tiptap/pm/transform";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { decorationsByBlock } from "./decorationsByBlock";
import { textWithPlaces } from "./docText";
import type { DocRange } from "./findHighlight";

export interface DocSearchParams {
  readonly query: string;
  readonly matchCase: boolean;
  readonly wholeWord: boolean;
}

export interface DocSearchState {
  /** null while nothing is looked for. */
  readonly params: DocSearchParams | null;
  readonly matches: readonly DocRange[];
  /** Among the matches. */
  readonly current: number;
}

/** Marks all that the author is looking for in the scene, and one match as the current one. */
export const DocSearch = Extension.create({
  name: "docSearch",
  addProseMirrorPlugins: () => [
    new Plugin<Search>({
      key,
      state: { init: () => NO_SEARCH, apply: (tr, search) => follow(search, tr) },
      props: { decorations: (state) => key.getState(state)?.marks },
    }),
  ],
});

export function docSearchState(editor: Editor): DocSearchState {
  return (!editor.isDestroyed && key.getState(editor.state)) || NO_SEARCH;
}

/** Starts, changes or ends the search. The current match is then the first one from the caret on. */
export function setDocSearch(editor: Editor, params: DocSearchParams | null): void {
  if (!editor.isDestroyed) request(editor, { kind: "set", params, from: editor.state.selection.from });
}

/** The caret goes before the current match, and the match into the middle. The keyboard stays where it is. false without a match. */
export function revealCurrent(editor: Editor): boolean {
  const match = currentMatch(editor);
  if (!match) return false;
  const { tr } = editor.state;
  editor.view.dispatch(tr.setSelection(TextSelection.create(tr.doc, match.from))); // selected, the next letter would take its place
  editor.view.dom.querySelector(".mlv-docfind--current")?.scrollIntoView({ block: "center" });
  return true;
}

/** Whether the caret is where the search has put it, and not the author. */
export function standsAtMatch(editor: Editor): boolean {
  const { selection } = editor.state;
  return selection.empty && selection.from === currentMatch(editor)?.from;
}

/** To the next match or the one before; the first follows the last. */
export function stepDocSearch(editor: Editor, delta: 1 | -1): void {
  const { matches, current } = docSearchState(editor);
  if (matches.length === 0) return;
  request(editor, { kind: "goto", index: (current + delta + matches.length) % matches.length });
  revealCurrent(editor);
}

/** false when there is no match. The match after the new text becomes the current one. */
export function replaceCurrent(editor: Editor, text: string, italic: boolean): boolean {
  const match = currentMatch(editor);
  if (!match) return false;
  const { tr } = editor.state;
  const position = replaceRange(tr, match, text, italic);
  tr.setSelection(TextSelection.create(tr.doc, position));
  editor.view.dispatch(tr.setMeta(key, { kind: "after", position } satisfies Request));
  revealCurrent(editor);
  return true;
}

/** One step for undo. Says how many were replaced. */
export function replaceAll(editor: Editor, text: string, italic: boolean): number {
  const { matches } = docSearchState(editor);
  if (matches.length === 0) return 0;
  const { tr } = editor.state;
  for (const inBlock of byBlock(tr.doc, matches).reverse()) replaceInBlock(tr, inBlock, text, italic); // the places before it stay right
  tr.setSelection(Selection.near(tr.selection.$to, -1)); // or what is typed next would take the place of the new text
  editor.view.dispatch(tr.setMeta(key, { kind: "after", position: 0 } satisfies Request));
  return matches.length;
}

function byBlock(doc: Node, matches: readonly DocRange[]): DocRange[][] {
  const blocks: DocRange[][] = [];
  let blockEnd = -1;
  for (const match of matches) {
    if (match.from > blockEnd) {
      blocks.push([]);
      blockEnd = doc.resolve(match.from).end();
    }
    blocks.at(-1)?.push(match);
  }
  return blocks;
}

/** Each change copies its whole paragraph: in a book that came in without line breaks, thousands of them take minutes. */
const CHANGED_ONE_BY_ONE = 200;

function replaceInBlock(tr: Transaction, matches: readonly DocRange[], text: string, italic: boolean): void {
  const isCrowded = matches.length > CHANGED_ONE_BY_ONE;
  for (let end = matches.length; end > 0; end -= CHANGED_ONE_BY_ONE) {
    const some = matches.slice(Math.max(0, end - CHANGED_ONE_BY_ONE), end);
    if (isCrowded) replaceApart(tr, some, text, italic);
    else for (const match of some.reverse()) replaceRange(tr, match, text, italic);
  }
}

/** Changes the piece of a paragraph around these matches on its own, and puts it back in one step. */
function replaceApart(tr: Transaction, matches: readonly DocRange[], text: string, italic: boolean): void {
  const [from, to] = [matches[0]?.from ?? 0, matches.at(-1)?.to ?? 0];
  const $from = tr.doc.resolve(from);
  const caret = tr.selection.to;
  const piece = new Transform($from.parent.cut($from.parentOffset, $from.parentOffset + to - from));
  for (const match of matches.toReversed()) {
    replaceRange(piece, { from: match.from - from, to: match.to - from }, text, italic);
  }
  tr.replaceWith(from, to, piece.doc.content);
  if (caret < from || caret > to) return;
  tr.setSelection(TextSelection.create(tr.doc, from + piece.mapping.map(caret - from)));
}

/**
 * The new text looks like the first letter it replaces. Without a new text, italics are for the text that was found.
 * Gives back where the new text ends.
 */
export function replaceRange(tr: Transform, { from, to }: DocRange, text: string, italic: boolean): number {
  const { schema } = tr.doc.type;
  const keepsText = italic && text === "";
  const end = keepsText ? to : from + text.length;
  if (!keepsText) tr.replaceWith(from, to, text ? schema.text(text, tr.doc.nodeAt(from)?.marks) : []);
  if (italic && schema.marks.italic) tr.addMark(from, end, schema.marks.italic.create());
  return end;
}

type Request =
  | { readonly kind: "set"; readonly params: DocSearchParams | null; readonly from: number }
  | { readonly kind: "goto"; readonly index: number }
  | { readonly kind: "after"; readonly position: number };

interface Search extends DocSearchState {
  readonly finder: Finder;
  readonly marks: DecorationSet;
}

interface Finder {
  readonly inDoc: (doc: Node) => readonly DocRange[];
  readonly marksOfBlock: (block: Node, from: number, to: number) => DecorationSet;
}

const key = new PluginKey<Search>("mlvDocSearch");

/** A novel has 80,000 places for the first letter of a query. Drawing them all would hold up the second letter for a second. */
const MARKED_AROUND = 1000;

const NO_SEARCH: Search = {
  params: null,
  matches: [],
  current: 0,
  finder: createFinder(null),
  marks: DecorationSet.empty,
};

function request(editor: Editor, wanted: Request): void {
  editor.view.dispatch(editor.state.tr.setMeta(key, wanted));
}

function currentMatch(editor: Editor): DocRange | undefined {
  const { matches, current } = docSearchState(editor);
  return matches[current];
}

function follow(search: Search, tr: Transaction): Search {
  const wanted: Request | undefined = tr.getMeta(key);
  if (wanted?.kind === "set") {
    const finder = createFinder(wanted.params);
    return lookIn(tr.doc, { ...search, params: wanted.params, finder }, wanted.from);
  }
  if (wanted?.kind === "goto") return withMarks(tr.doc, { ...search, current: wanted.index });
  if (!tr.docChanged || !search.params) return search;
  const place = tr.mapping.map(search.matches[search.current]?.from ?? 0, -1);
  return lookIn(tr.doc, search, wanted ? wanted.position : place);
}

function lookIn(doc: Node, search: Search, from: number): Search {
  const matches = search.finder.inDoc(doc);
  const current = Math.max(
    0,
    matches.findIndex((match) => match.from >= from),
  );
  return withMarks(doc, { ...search, matches, current });
}

function withMarks(doc: Node, search: Search): Search {
  const { matches, current, finder } = search;
  const match = matches[current];
  if (!match) return { ...search, marks: DecorationSet.empty };
  const first = matches[Math.max(0, current - MARKED_AROUND)] ?? match;
  const last = matches[Math.min(matches.length - 1, current + MARKED_AROUND)] ?? match;
  const isNear = (start: number, end: number) => end > first.from && start < last.to;
  const marks = decorationsByBlock(doc, (block, start) =>
    isNear(start, start + block.nodeSize)
      ? finder.marksOfBlock(block, first.from - start - 1, last.to - start - 1)
      : DecorationSet.empty,
  );
  const own = Decoration.inline(match.from, match.to, { class: "mlv-docfind--current" });
  return { ...search, marks: marks.add(doc, [own]) };
}

/** Remembers the matches of each block for as long as the same is looked for. */
function createFinder(params: DocSearchParams | null): Finder {
  const matcher = params && matcherFor({ ...params, find: params.query });
  if (!matcher) return { inDoc: () => [], marksOfBlock: () => DecorationSet.empty };
  const inBlock = remembered((block: Node) => matcher(textWithPlaces(block)));
  const allMarksOf = remembered((block: Node) => marksOf(block, inBlock(block)));
  return {
    inDoc(doc) {
      const matches: DocRange[] = [];
      doc.forEach((block, start) => {
        for (const { from, to } of inBlock(block)) matches.push({ from: start + 1 + from, to: start + 1 + to });
      });
      return matches;
    },
    marksOfBlock(block, from, to) {
      const found = inBlock(block);
      if (found.length <= MARKED_AROUND) return allMarksOf(block);
      return marksOf(
        block,
        found.filter((match) => match.from >= from && match.to <= to),
      );
    },
  };
}

function marksOf(block: Node, matches: readonly DocRange[]): DecorationSet {
  return DecorationSet.create(
    block,
    matches.map(({ from, to }) => Decoration.inline(from, to, { class: "mlv-docfind" })),
  );
}
