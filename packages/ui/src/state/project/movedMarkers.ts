import {
  bookmarkIdsIn,
  type DocumentRecord,
  makeLocator,
  noteIdsIn,
  type SceneContent,
  withoutMarkers,
} from "@marlevo/core";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";

/** Gives the records of a text's markers to it, but for those of `staying`. */
export type Reanchor = (docId: string, content: SceneContent, staying?: ReadonlySet<string>) => Promise<void>;

/** As `rewrite` of the scenes' texts. */
type Rewrite = (nodeId: string, edit: (record: DocumentRecord) => Promise<SceneContent>) => Promise<unknown>;

/**
 * A note or bookmark that was cut from one scene and pasted into another belongs to the other from then on. One that was only
 * copied stays where it was, and so does one whose cut was taken back: what was pasted is the copy then.
 */
export function createMovedMarkers({ host, get }: ControllerDeps, reanchor: Reanchor) {
  /** By scene, the markers of its last save. Until one comes or goes somewhere, there is nothing to look for. */
  const known = new Map<string, string>();
  /** By marker, the scene that it was cut from. */
  const cutFrom = new Map<string, string>();

  return async function followMarkers(docId: string, content: SceneContent, rewrite: Rewrite): Promise<void> {
    const ids = markersIn(content);
    const key = [...ids].join(" ");
    if (key === known.get(docId)) return;
    known.clear();
    const { notes, bookmarks, manifest } = get();
    const strangers = [...notes, ...bookmarks].filter(({ id, anchor }) => ids.has(id) && anchor.docId !== docId);
    const nodeWith = makeLocator(manifest?.binder ?? []);
    const owners = new Set(strangers.map(({ anchor }) => anchor.docId).filter((id) => nodeWith(id)?.alive));
    const takenBack = new Set(strangers.map(({ id }) => id).filter((id) => cutFrom.get(id) === docId));
    if (takenBack.size > 0) {
      for (const id of owners) await rewrite(id, async (owner) => withoutMarkers(owner.content, takenBack));
    }
    const texts = await Promise.all([...owners].map((id) => loadScene(host, id)));
    const staying = new Set(texts.flatMap((text) => [...markersIn(text.content)]));
    if (strangers.length > 0) await reanchor(docId, content, staying);
    for (const { id, anchor } of strangers) {
      if (takenBack.has(id)) cutFrom.delete(id);
      else if (!staying.has(id)) cutFrom.set(id, anchor.docId);
    }
    known.set(docId, key);
  };
}

function markersIn(content: SceneContent): ReadonlySet<string> {
  return new Set([...noteIdsIn(content), ...bookmarkIdsIn(content)]);
}
