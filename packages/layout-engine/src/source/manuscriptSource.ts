import type { BlockType } from "@marlevo/core";

/** The text of one book as the pages read it. */
export interface ManuscriptSource {
  readonly schemaVersion: 1;
  readonly storyId: string;
  /** By the scenes' ids: a paragraph that opens a scene with its name is a title. */
  readonly sceneNames?: Readonly<Record<string, string>>;
  /** The names of the chapters by the scenes that begin them, as Word and e-book have them. */
  readonly chapterNames?: Readonly<Record<string, string>>;
  /** The ids of the scenes whose first block opens a page. */
  readonly pageOpeners?: readonly string[];
  readonly blocks: readonly ManuscriptBlock[];
}

export interface ManuscriptBlock {
  /** The scene's id, "#" and the place of the block in the scene. */
  readonly id: string;
  readonly type: BlockType;
  /** A scene break has none; a paragraph that the author keeps empty has no runs. */
  readonly text?: readonly InlineRun[];
  /** Chosen by hand, and perhaps deleted since. */
  readonly styleId?: string;
  /** Also where its style doesn't, if the layout lets it. */
  readonly opensPage?: true;
}

/** Letters that look alike. Neighbours always differ, and none is empty. */
export interface InlineRun {
  /** A line break is "\n". */
  readonly text: string;
  readonly bold?: true;
  readonly italic?: true;
  readonly underline?: true;
  readonly charStyle?: string;
}
