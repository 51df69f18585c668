import { bookmarkIdsIn, makeLocator, noteIdsIn, type SceneContent } from "@marlevo/core";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";

/** Gives the records of a text's markers to it, but for those of `staying`. */
export type Reanchor = (docId: string, content: SceneContent, staying?: ReadonlySet<string>) => Promise<void>;

/**
 * A note or bookmark that was cut from one scene and pasted into another belongs to the other from then on. One that was only
 * copied stays where it was.
 */
export function createMovedMarkers({ host, get }: ControllerDeps, reanchor: Reanchor) {
  /** By scene, the markers of its last save. Until one comes or goes somewhere, there is nothing to look for. */
  const known = new Map<string, string>();

  return async function followMarkers(docId: string, content: SceneContent): Promise<void> {
    const ids = markersIn(content);
    const key = [...ids].join(" ");
    if (key === known.get(docId)) return;
    known.clear();
    const { notes, bookmarks, manifest } = get();
    const origins = new Set([...notes, ...bookmarks].flatMap(({ id, anchor }) => (ids.has(id) ? [anchor.docId] : [])));
    const nodeWith = makeLocator(manifest?.binder ?? []);
    const others = [...origins].filter((id) => id !== docId && nodeWith(id)?.alive);
    const texts = await Promise.all(others.map((id) => loadScene(host, id)));
    if (origins.size > 0)
      await reanchor(docId, content, new Set(texts.flatMap((text) => [...markersIn(text.content)])));
    known.set(docId, key);
  };
}

function markersIn(content: SceneContent): ReadonlySet<string> {
  return new Set([...noteIdsIn(content), ...bookmarkIdsIn(content)]);
}
