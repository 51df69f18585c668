import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import { isDeleted } from "../record/entityMeta";
import type { SketchData } from "../sketch/sketchData";
import { distinctTexts } from "../text/distinctTexts";
import { foldText } from "../text/foldText";
import type { Board } from "./board";
import { boardGraph } from "./graph";
import { boardSketch } from "./mapTrail";
import { boardMap } from "./pinnedMap";
import { type NamedThing, thingName } from "./thingName";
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
  const nameOf = (thing: NamedThing) => thingName(binder, thing);
  const titleOf = (nodeId = "") => {
    const place = locate(nodeId);
    return place?.alive ? place.node.title : "";
  };
  return boards.flatMap((board) => {
    if (isDeleted(board)) return [];
    const found = thingsOn(board, nameOf, titleOf).filter(({ texts }) => texts.some(holds));
    const names = distinctTexts(found.map(({ texts: [name = ""] }) => name));
    return found.length > 0 || holds(board.name) ? [{ board, names, thingId: found[0]?.id }] : [];
  });
}

interface Thing {
  readonly id: string;
  /** Its name first. What is tied to a ficha bears the name of that. */
  readonly texts: readonly string[];
}

type NameOf = (thing: NamedThing) => string;
type TitleOf = (nodeId?: string) => string;

function thingsOn(board: Board, nameOf: NameOf, titleOf: TitleOf): readonly Thing[] {
  switch (board.kind) {
    case "map":
      return boardMap(board).pins.map((pin) => ({ id: pin.id, texts: [nameOf(pin)] }));
    case "tree":
    case "network":
      return boardGraph(board).nodes.map((node) => ({ id: node.id, texts: [nameOf(node)] }));
    case "timeline":
      return boardTimeline(board).events.map(({ id, title, note, nodeId }) => {
        return { id, texts: [title, note, titleOf(nodeId)] };
      });
    case "sketch":
      return drawnThings(boardSketch(board), nameOf, titleOf);
  }
}

/** A building shows its floors, everything else its map. The ids name the kind too, as those of the drawing do. */
function drawnThings({ level, plan, ...map }: SketchData, nameOf: NameOf, titleOf: TitleOf): readonly Thing[] {
  const named = <T extends { readonly id: string }>(
    type: string,
    things: readonly T[],
    textsOf: (thing: T) => string[],
  ) => things.map((thing) => ({ id: `${type}:${thing.id}`, texts: textsOf(thing) }));
  if (level !== "building") {
    return [
      ...named("shape", map.shapes, ({ name }) => [name]),
      ...named("path", map.paths, ({ name }) => [name]),
      ...named("mark", map.marks, (mark) => [nameOf(mark)]),
      ...named("label", map.labels, ({ text }) => [text]),
    ];
  }
  return plan.floors.flatMap(({ rooms, openings, items, labels }) => [
    ...named("room", rooms, ({ name, nodeId }) => [name || titleOf(nodeId), titleOf(nodeId)]),
    ...named("opening", openings, ({ nodeId }) => [titleOf(nodeId)]),
    ...named("item", items, ({ label, nodeId }) => [label || titleOf(nodeId), titleOf(nodeId)]),
    ...named("label", labels, ({ text }) => [text]),
  ]);
}
