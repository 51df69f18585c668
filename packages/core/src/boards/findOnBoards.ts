import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import { isDeleted } from "../record/entityMeta";
import { distinctTexts } from "../text/distinctTexts";
import { foldText } from "../text/foldText";
import type { Board } from "./board";
import { boardGraph } from "./graph";
import { boardSketch } from "./mapTrail";
import { boardMap } from "./pinnedMap";
import { boardTimeline } from "./timeline";

export interface BoardHit {
  readonly board: Board;
  /** The people, places and events on it that hold the words. None when only the board's own name does. */
  readonly names: readonly string[];
  /** The first of them. */
  readonly thingId: string | undefined;
}

/** The living boards that hold the words in their name, or in what stands on them. */
export function findOnBoards(boards: readonly Board[], binder: Binder, query: string): readonly BoardHit[] {
  const needle = foldText(query).trim();
  if (needle === "") return [];
  const holds = (text: string) => foldText(text).includes(needle);
  const locate = makeLocator(binder);
  const titleOf = (nodeId = "") => {
    const place = locate(nodeId);
    return place?.alive ? place.node.title : "";
  };
  return boards.flatMap((board) => {
    if (isDeleted(board)) return [];
    const found = thingsOn(board, titleOf).filter(({ texts }) => texts.some(holds));
    const names = distinctTexts(found.map(({ texts: [name = ""] }) => name));
    return found.length > 0 || holds(board.name) ? [{ board, names, thingId: found[0]?.id }] : [];
  });
}

interface Thing {
  readonly id: string;
  /** Its name first. What is tied to a ficha bears the name of that. */
  readonly texts: readonly string[];
}

function thingsOn(board: Board, titleOf: (nodeId?: string) => string): readonly Thing[] {
  switch (board.kind) {
    case "map":
      return boardMap(board).pins.map(({ id, label, nodeId }) => ({ id, texts: [titleOf(nodeId) || label] }));
    case "tree":
    case "network":
      return boardGraph(board).nodes.map(({ id, label, nodeId }) => ({ id, texts: [titleOf(nodeId) || label] }));
    case "timeline":
      return boardTimeline(board).events.map(({ id, title, note, nodeId }) => {
        return { id, texts: [title, note, titleOf(nodeId)] };
      });
    case "sketch": {
      const { shapes, paths, marks, labels } = boardSketch(board);
      const named = [...shapes, ...paths].map(({ id, name }) => ({ id, texts: [name] }));
      const marked = marks.map(({ id, label }) => ({ id, texts: [label] }));
      return [...named, ...marked, ...labels.map(({ id, text }) => ({ id, texts: [text] }))];
    }
  }
}
