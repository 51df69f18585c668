import { type Binder, makeLocator, type NoteScope, scopeDocIds, type TextAnchor } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { useMemo } from "react";
import { useEditorValue } from "../../../editor/useEditorValue";
import { useProject } from "../../../state/useProject";

interface Anchored {
  readonly id: string;
  readonly anchor: TextAnchor;
}

const NOTHING: Binder = [];

/** What a list of notes or bookmarks needs to know about the book around them. */
export function useMarkerList(editor: Editor | null, scope: NoteScope, idsOfDoc: (doc: Node) => ReadonlySet<string>) {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const selectedId = useProject((state) => state.selectedId);
  const openId = useProject((state) => state.editing?.nodeId);
  const markerIds = useMarkerIds(editor, idsOfDoc);
  const nodeWith = makeLocator(binder);
  return {
    docIds: useMemo(
      () => scopeDocIds(binder, makeLocator(binder)(selectedId ?? "")?.node, scope),
      [binder, selectedId, scope],
    ),
    titleOf: ({ anchor }: Anchored) => nodeWith(anchor.docId)?.node.title,
    /** Only the open text tells whether a marker is gone. */
    isOrphan: ({ id, anchor }: Anchored) => editor !== null && anchor.docId === openId && !markerIds.has(id),
  };
}

/** The ids of the markers in a text. The same set for as long as no marker comes or goes, whatever is typed. */
function useMarkerIds(editor: Editor | null, idsOfDoc: (doc: Node) => ReadonlySet<string>): ReadonlySet<string> {
  const ids = useEditorValue(editor, (open) => (open ? [...idsOfDoc(open.state.doc)].join(" ") : ""));
  return useMemo(() => new Set(ids.split(" ")), [ids]);
}
