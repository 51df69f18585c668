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
  return new Slice(strip(slice.content), slice.openStart, slice.openEnd);
}

function markerPaste(name: string, idsOfDoc: (doc: Node) => ReadonlySet<string>, markerType: string, attr: string) {
  return Extension.create({
    name,
    addProseMirrorPlugins() {
      let isMove = false; // dragged text is still at its old place when it arrives at the new one
      return [
        new Plugin({
          props: {
            handleDOMEvents: {
              drop: (view, event) => {
                isMove = view.dragging !== null && !(isMacOS() ? event.altKey : event.ctrlKey);
                return false;
              },
              paste: () => {
                isMove = false;
                return false;
              },
            },
            transformPasted: (slice, view) =>
              isMove ? slice : stripDuplicateMarkers(slice, idsOfDoc(view.state.doc), markerType, attr),
          },
        }),
      ];
    },
  });
}
