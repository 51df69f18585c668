import type { BoardKind } from "@marlevo/core";
import type { ComponentType } from "react";
import { DrawnMapEditor } from "../../maps/DrawnMapEditor";
import { GraphEditor } from "./graph/GraphEditor";
import { PinnedMapEditor } from "./pinned/PinnedMapEditor";
import { TimelineEditor } from "./timeline/TimelineEditor";

export interface OpenEditorProps {
  readonly boardId: string;
  /** What the author has looked for on it. */
  readonly foundId?: string | undefined;
  /** Goes to another board of the same kind. */
  readonly onOpenBoard: (id: string) => void;
}

export const BOARD_EDITORS: Readonly<Record<BoardKind, ComponentType<OpenEditorProps>>> = {
  map: PinnedMapEditor,
  sketch: DrawnMapEditor,
  tree: GraphEditor,
  network: GraphEditor,
  timeline: TimelineEditor,
};
