/*
 * Removes note and bookmark markers from incoming content when their ids are already in the
 * document. The drop and paste handlers record how the content arrives, and `transformPasted`
 * reads that afterwards to decide which ids count as present. Cut text keeps its markers, since
 * their ids have left the document by then.
 */
import { BOOKMARK_MARKER, NOTE_MARKER } from "@marlevo/core";
import { Extension, isMacOS } from "@tiptap/core";
import { Fragment, type Node, Slice } from "@tiptap/pm/model";
import { Plugin } from "@tiptap/pm/state";
import { bookmarkIdsOfDoc, noteIdsOfDoc } from "./markers";

// A copy of a text comes without its markers: a note has one place in a scene. What was cut or dragged brings them along.

export const NotePaste = markerPaste("notePaste", noteIdsOfDoc, NOTE_MARKER, "noteId");
export const BookmarkPaste = markerPaste("bookmarkPaste", bookmarkIdsOfDoc, BOOKMARK_MARKER, "bookmarkId");

/** The pasted content without the markers that would be there twice. */
export function stripDuplicateMarkers(
  slice: Slice,
  present: ReadonlySet<string>,
  markerType = NOTE_MARKER,
  attr = "noteId",
): Slice {
  // A copy, because ids are added while filtering: a second marker with the same id within the
  // slice goes too, as does one without an id.
  const seen = new Set(present);
  const isKept = (node: Node): boolean => {
    if (node.type.name !== markerType) return true;
    const id = String(node.attrs[attr] ?? "");
    const isNew = id !== "" && !seen.has(id);
    seen.add(id);
    return isNew;
  };
  const strip = (fragment: Fragment): Fragment =>
    Fragment.fromArray(
      fragment.content.filter(isKept).map((node) => (node.isLeaf ? node : node.copy(strip(node.content)))),
    );
  // Only markers are taken out. The nodes around them stay, even when emptied, so the open depths
  // still fit.
  return new Slice(strip(slice.content), slice.openStart, slice.openEnd);
}

function markerPaste(name: string, idsOfDoc: (doc: Node) => ReadonlySet<string>, markerType: string, attr: string) {
  return Extension.create({
    name,
    addProseMirrorPlugins() {
      let arrival: "pasted" | "moved" | "copied" = "pasted";
      return [
        new Plugin({
          props: {
            handleDOMEvents: {
              drop: (view, event) => {
                // `dragging` is null for content from outside this view, which therefore counts as
                // copied. With Alt on macOS, or Ctrl elsewhere, a drag within the view copies as
                // well.
                const isMove = view.dragging !== null && !(isMacOS() ? event.altKey : event.ctrlKey);
                arrival = isMove ? "moved" : "copied";
                return false;
              },
              paste: () => {
                arrival = "pasted";
                return false;
              },
            },
            transformPasted(slice, { state: { doc, selection } }) {
              if (arrival === "moved") return slice; // it is still at its old place too
              // A paste replaces the selection, so ids in it may come in again: with a and b in
              // the text and b selected, only a counts as present. A dropped copy replaces
              // nothing, hence the empty cut.
              const replaced = arrival === "pasted" ? doc.cut(selection.from, selection.to) : doc.cut(0, 0);
              const present = idsOfDoc(doc).difference(idsOfDoc(replaced));
              return stripDuplicateMarkers(slice, present, markerType, attr);
            },
          },
        }),
      ];
    },
  });
}
