import { nodesIn } from "../scene/nodeText";
import { BOOKMARK_MARKER, NOTE_MARKER, type SceneContent, type SceneNode } from "../scene/sceneContent";

export function noteIdsIn(content: SceneContent): readonly string[] {
  return markerIdsIn(content, NOTE_MARKER, "noteId");
}

export function bookmarkIdsIn(content: SceneContent): readonly string[] {
  return markerIdsIn(content, BOOKMARK_MARKER, "bookmarkId");
}

/** The ids that the markers of a text carry, in reading order and each once. */
export function markerIdsIn(content: SceneContent, markerType: string, attr: string): readonly string[] {
  const ids = new Set<string>();
  const walk = (node: SceneNode) => {
    const id = node.type === markerType && node.attrs?.[attr];
    if (id && typeof id === "string") ids.add(id);
    nodesIn(node).forEach(walk);
  };
  nodesIn(content).forEach(walk);
  return [...ids];
}

/** The same text, in which these notes and bookmarks have no place any more. */
export function withoutMarkers(content: SceneContent, ids: ReadonlySet<string>): SceneContent {
  const isKept = ({ attrs }: SceneNode) => !ids.has(String(attrs?.noteId ?? attrs?.bookmarkId));
  const strip = (node: SceneNode): SceneNode =>
    node.content ? { ...node, content: node.content.filter(isKept).map(strip) } : node;
  return { ...content, content: content.content.map(strip) };
}
