/*
 * Checks which boards a search finds and which names it reports for them. One binder with a living
 * and a trashed ficha is shared by boards of several kinds, whose things carry their own text, a
 * link to a ficha, or both. Each case gives a query and the expected hits, written as the board's
 * name and the names found on it.
 */
import { expect, test } from "vitest";
import { createNode } from "../binder/createNode";
import { createRootNodes } from "../binder/roots";
import { trashNode } from "../binder/trash";
import { markDeleted } from "../record/entityMeta";
import { newSketchForLevel } from "../sketch/sketchData";
import type { BoardKind } from "./board";
import { findOnBoards } from "./findOnBoards";
import { newBoard } from "./newBoard";

const roots = createRootNodes();
const parentId = roots[0]?.id ?? "";
const { binder: withFicha, node: ficha } = createNode(roots, { kind: "text", title: "Iria Solvane", parentId });
const { binder: withBoth, node: gone } = createNode(withFicha, { kind: "text", title: "Vado Hondo", parentId });
/**
 * The ficha is trashed after it was created, so its id still leads to a node, but to one that is
 * no longer alive.
 */
const binder = trashNode(withBoth, gone.id);
const at = { x: 0, y: 0 };
const board = (kind: BoardKind, name: string, data: object) => ({ ...newBoard(kind, name), data });

const SQUARE = [
  [0, 0],
  [9, 0],
  [9, 9],
];

/**
 * The order matters, because hits come back in the order of the boards. The last board bears the
 * searched name but is marked deleted, so it must not turn up.
 */
const boards = [
  board("tree", "Las dos casas", {
    nodes: [
      { ...at, id: "1", label: "Un nombre de antes", nodeId: ficha.id },
      { ...at, id: "2", label: "Dimas Solvane" },
      { ...at, id: "3", label: "DIMAS SOLVANE" },
    ],
  }),
  board("timeline", "Historia", {
    events: [
      { id: "1", title: "La campana no suena", note: "Dimas la vela." },
      { id: "2", title: "Nace la niña", nodeId: ficha.id },
    ],
  }),
  board("map", "Ardemar", { pins: [{ ...at, id: "1", label: "Casa de Dimas" }] }),
  board("sketch", "Mares", { labels: [{ ...at, id: "1", text: "Mar de Dimas" }] }),
  board("sketch", "Casa Ibarz", {
    ...newSketchForLevel("building"),
    plan: {
      floors: [{ id: "1" }, { id: "2", rooms: [{ id: "3", name: "Alcoba", points: SQUARE, nodeId: ficha.id }] }],
    },
  }),
  board("sketch", "Comarca", {
    marks: [
      { ...at, id: "1", kind: "town", label: "", nodeId: gone.id },
      { ...at, id: "2", kind: "town", label: "El vado", nodeId: gone.id },
    ],
  }),
  markDeleted(board("map", "Dimas", {})),
];

// "iria" is the title of a ficha, yet the timeline and the building answer with their own names
// for the linked thing. "nombre de antes" finds nothing, since the living ficha's title replaces
// that label. The two spellings of Dimas Solvane are reported once, and "casas" matches just a
// board name, which leaves the names empty.
test.each([
  ["iria", ["Las dos casas: Iria Solvane", "Historia: Nace la niña", "Casa Ibarz: Alcoba"]],
  [
    " dímas ",
    ["Las dos casas: Dimas Solvane", "Historia: La campana no suena", "Ardemar: Casa de Dimas", "Mares: Mar de Dimas"],
  ],
  ["casas", ["Las dos casas: "]],
  ["alcoba", ["Casa Ibarz: Alcoba"]],
  ["nombre de antes", []],
  ["vado", ["Comarca: Vado Hondo, El vado"]],
  [" ", []],
])("%j is found on the boards that show it", (query, found) => {
  expect(findOnBoards(boards, binder, query).map((hit) => `${hit.board.name}: ${hit.names.join(", ")}`)).toEqual(found);
});
