/** The text of a scene as the editor writes it: blocks that hold runs of text, breaks and markers. */
export interface SceneContent {
  readonly type: "doc";
  readonly content: readonly SceneNode[];
}

/** A block or an inline node. Older files and other writers leave out whatever is empty or default. */
export interface SceneNode {
  readonly type: string;
  readonly attrs?: Readonly<Record<string, unknown>>;
  readonly content?: readonly SceneNode[];
  readonly text?: string;
  readonly marks?: readonly SceneMark[];
}

export interface SceneMark {
  readonly type: string;
  readonly attrs?: Readonly<Record<string, unknown>>;
}

export const NOTE_MARKER = "noteMarker";
export const BOOKMARK_MARKER = "bookmarkMarker";

/** What a scene without a file of its own opens with: a document never has zero blocks. */
export const EMPTY_DOCUMENT: SceneContent = { type: "doc", content: [{ type: "paragraph" }] };
