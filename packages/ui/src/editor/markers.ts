import { BOOKMARK_MARKER, NOTE_MARKER, remembered, suggestBookmarkName } from "@marlevo/core";
import { type Editor, Node } from "@tiptap/core";
import type { Node as DocNode, ResolvedPos } from "@tiptap/pm/model";
import { Selection, TextSelection } from "@tiptap/pm/state";
import { t } from "../i18n/t";
import { plainText, textWithPlaces, wordAround } from "./docText";

// A marker holds a place in the text and only the id of what is noted down about it.

export const NoteMarker = createMarker({
  name: NOTE_MARKER,
  idAttribute: "noteId",
  htmlAttribute: "data-note-id",
  className: "mlv-note-marker",
  label: () => t("notes.card.label"),
});

export const BookmarkMarker = createMarker({
  name: BOOKMARK_MARKER,
  idAttribute: "bookmarkId",
  htmlAttribute: "data-bookmark-id",
  className: "mlv-bookmark-marker",
  label: () => t("bookmarks.card.label"),
});

/** The notes that have their place in a text, in its order. The same set for as long as the text stays the same. */
export const noteIdsOfDoc = remembered((doc: DocNode) => idsOf(doc, NOTE_MARKER));
export const bookmarkIdsOfDoc = remembered((doc: DocNode) => idsOf(doc, BOOKMARK_MARKER));

export function markerPosition(editor: Editor, noteId: string): number | null {
  return positionOf(editor, NOTE_MARKER, noteId);
}

export function bookmarkPosition(editor: Editor, bookmarkId: string): number | null {
  return positionOf(editor, BOOKMARK_MARKER, bookmarkId);
}

export function insertMarker(editor: Editor, noteId: string, at: number): boolean {
  return insert(editor, NOTE_MARKER, { noteId }, at);
}

export function insertBookmarkMarker(editor: Editor, bookmarkId: string, at: number): boolean {
  return insert(editor, BOOKMARK_MARKER, { bookmarkId }, at);
}

/** Says whether there was one. */
export function removeMarker(editor: Editor, noteId: string): boolean {
  return remove(editor, markerPosition(editor, noteId));
}

export function removeBookmarkMarker(editor: Editor, bookmarkId: string): boolean {
  return remove(editor, bookmarkPosition(editor, bookmarkId));
}

/** Gives the keyboard to the text right behind a marker, in the middle of the view. false when the text has no such marker. */
export function goToMarker({ state: { tr }, view }: Editor, position: number | null): boolean {
  if (position === null) return false;
  view.focus();
  view.dispatch(tr.setSelection(TextSelection.create(tr.doc, position + 1)));
  const marker = view.nodeDOM(position);
  if (marker instanceof Element) marker.scrollIntoView({ block: "center" });
  return true;
}

/** Where in the window a marker made at the caret will stand. */
export function nextMarkerCoords(editor: Editor): { readonly left: number; readonly bottom: number } {
  const { to } = editor.state.selection;
  return editor.view.coordsAtPos(placeFor(editor, to) ?? to);
}

/** A bookmark is named after the words that follow its place. */
export function suggestedNameAt(editor: Editor, at: number): string {
  const { doc } = editor.state;
  const start = placeFor(editor, at) ?? 0;
  return suggestBookmarkName(plainText(doc, start, clamp(start + 200, doc)));
}

interface MarkerKind {
  readonly name: string;
  readonly idAttribute: string;
  readonly htmlAttribute: string;
  readonly className: string;
  readonly label: () => string;
}

function createMarker({ name, idAttribute, htmlAttribute, className, label }: MarkerKind) {
  return Node.create({
    name,
    group: "inline",
    inline: true,
    atom: true,
    selectable: false,
    draggable: false,
    addAttributes: () => ({
      [idAttribute]: {
        default: null,
        parseHTML: (element) => element.getAttribute(htmlAttribute),
        renderHTML: ({ [idAttribute]: id }) => (id ? { [htmlAttribute]: id } : {}),
      },
    }),
    addKeyboardShortcuts: () => ({
      ArrowRight: ({ editor }) => goOn(editor, name),
      "Ctrl-ArrowRight": ({ editor }) => goOn(editor, name),
      "Shift-ArrowRight": ({ editor }) => selectOn(editor, name),
      "Shift-Ctrl-ArrowRight": ({ editor }) => selectOn(editor, name),
    }),
    parseHTML: () => [{ tag: `span[${htmlAttribute}]` }],
    renderHTML: ({ HTMLAttributes }) => [
      "span",
      {
        ...HTMLAttributes,
        class: className,
        role: "button",
        tabindex: "0",
        "aria-label": label(),
        contenteditable: "false",
      },
    ],
  });
}

// From behind a marker that ends its paragraph, the toolkit leads back before it instead of on to the next paragraph.

function goOn({ state: { selection, tr }, view }: Editor, marker: string): boolean {
  const { $to, empty } = selection;
  if (!endsWith($to, marker)) return false;
  const next = empty ? Selection.findFrom(tr.doc.resolve($to.after()), 1) : TextSelection.create(tr.doc, $to.pos);
  if (next) view.dispatch(tr.setSelection(next).scrollIntoView());
  return true;
}

function selectOn({ state: { selection, tr }, view }: Editor, marker: string): boolean {
  const { $anchor, $head } = selection;
  if (!endsWith($head, marker)) return false;
  const next = Selection.findFrom(tr.doc.resolve($head.after()), 1, true);
  if (next) view.dispatch(tr.setSelection(TextSelection.between($anchor, next.$head)).scrollIntoView());
  return true;
}

function endsWith({ parent, parentOffset, nodeBefore }: ResolvedPos, marker: string): boolean {
  return parentOffset === parent.content.size && nodeBefore?.type.name === marker;
}

interface Marker {
  readonly type: string;
  readonly id: string;
  /** From the start of its block's content. */
  readonly offset: number;
}

const markersOfBlock = remembered((block: DocNode): readonly Marker[] => {
  const markers: Marker[] = [];
  block.forEach(({ type: { name }, attrs }, offset) => {
    const id = name === NOTE_MARKER ? attrs.noteId : name === BOOKMARK_MARKER && attrs.bookmarkId;
    if (id) markers.push({ type: name, id: String(id), offset });
  });
  return markers;
});

function idsOf(doc: DocNode, type: string): ReadonlySet<string> {
  return new Set(
    doc.children
      .flatMap(markersOfBlock)
      .filter((marker) => marker.type === type)
      .map(({ id }) => id),
  );
}

function positionOf({ state: { doc } }: Editor, type: string, id: string): number | null {
  let position: number | null = null;
  doc.forEach((block, start) => {
    const marker = markersOfBlock(block).find((one) => one.type === type && one.id === id);
    if (marker) position ??= start + 1 + marker.offset;
  });
  return position;
}

function insert(editor: Editor, type: string, attrs: Record<string, string>, at: number): boolean {
  const marker = editor.isDestroyed ? undefined : editor.schema.nodes[type]?.create(attrs);
  const place = marker ? placeFor(editor, at) : null;
  if (!marker || place === null) return false;
  const { tr, selection } = editor.state;
  tr.insert(place, marker);
  if (!selection.empty) tr.setSelection(TextSelection.create(tr.doc, place + 1)); // or the next letter would replace the words there
  editor.view.dispatch(tr);
  return true;
}

/** Inside a word a marker would tear it, so it goes behind. null when the scene has no text. */
function placeFor({ state: { doc } }: Editor, at: number): number | null {
  const $at = doc.resolve(clamp(at, doc));
  const { parent, parentOffset, pos } = $at.parent.inlineContent ? $at : Selection.near($at).$from;
  if (!parent.inlineContent) return null;
  const { start, end } = wordAround(textWithPlaces(parent), parentOffset);
  return parentOffset === start ? pos : pos - parentOffset + end;
}

function remove(editor: Editor, position: number | null): boolean {
  if (position === null) return false;
  editor.view.dispatch(editor.state.tr.delete(position, position + 1));
  return true;
}

function clamp(position: number, doc: DocNode): number {
  return Math.min(Math.max(0, position), doc.content.size);
}
