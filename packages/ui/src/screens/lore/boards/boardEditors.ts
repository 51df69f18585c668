import type { BoardKind } from "@marlevo/core";
import type { ComponentType } from "react";
import { DrawnMapEditor } from "../../maps/DrawnMapEditor";
import { GraphEditor } from "./graph/GraphEditor";
import { PinnedMapEditor } from "./pinned/PinnedMapEditor";
import { TimelineEditor } from "./timeline/TimelineEditor";

export interface OpenEditorProps {
  readonly boardId: string;
  /** Goes to another board of the same kind. */
  readonly onOpenBoard: (id: string) => void;
}

/** A kind joins here when its editor is built; until then its list says what it will be for, and none can be made. */
export const BOARD_EDITORS: Partial<Record<BoardKind, ComponentType<OpenEditorProps>>> = {
  map: PinnedMapEditor,
  sketch: DrawnMapEditor,
  tree: GraphEditor,
  network: GraphEditor,
  timeline: TimelineEditor,
};
