/*
 * Tests maps, graphs and timelines as plain data: how new boards are named, how stored data is
 * repaired, and how each change is made. A small map, timeline and graph are shared by the tests,
 * which is possible because a change gives back a new object and leaves the old one alone. Many
 * checks use toBe instead of toEqual: a change without effect has to return the very object it
 * got, not an equal copy.
 */
import { expect, test } from "vitest";
import { BOARD_KINDS } from "./board";
import {
  addLink,
  addNode,
  normalizeGraphData,
  removeGraphNode,
  removeLink,
  updateGraphNode,
  updateLink,
} from "./graph";
import { cleanBoardName, newBoard } from "./newBoard";
import { addPin, type MapData, movePin, normalizeMapData, removePin, setMapImage, updatePin } from "./pinnedMap";
import {
  addEvent,
  moveEvent,
  normalizeTimelineData,
  removeEvent,
  sortByYear,
  type TimelineData,
  updateEvent,
} from "./timeline";

const now = new Date("2026-03-01T10:00:00.000Z");

test("a new board is empty and has the name of its kind until it gets one", () => {
  // A name of nothing but blanks counts as none. The expected names stand in the order of
  // BOARD_KINDS.
  expect(BOARD_KINDS.map((kind) => newBoard(kind, " \n ", now).name)).toEqual([
    "Mapa",
    "Mapa dibujado",
    "Árbol genealógico",
    "Red conceptual",
    "Cronología",
  ]);
  const board = newBoard("map", " La\t bahía ", now);
  expect(board).toMatchObject({ name: "La bahía", rev: 0, data: { assetId: null, pins: [] }, deletedAt: null });
  expect(cleanBoardName("a".repeat(130))).toHaveLength(120);
});

const pin = { id: "a", x: 0.5, y: 1, label: "Faro", nodeId: "ficha" };
const map: MapData = { assetId: "image", pins: [pin, { ...pin, id: "b" }] };
/**
 * The years hold the awkward cases for sorting: a and d share year 5, c lies before zero, and b
 * has no year.
 */
const timeline: TimelineData = {
  events: [
    { id: "a", title: "Coronación", date: "Año 5", note: "", year: 5, sceneId: "scene" },
    { id: "b", title: "Diluvio", date: "", note: "" },
    { id: "c", title: "Fundación", date: "", note: "", year: -10, nodeId: "ficha" },
    { id: "d", title: "Boda", date: "", note: "", year: 5 },
  ],
};
const people = ["zeus", "hera", "ares", "eros"].map((id) => ({ id, x: 0, y: 0, label: id }));
/**
 * Two parent links make a chain from zeus over ares to eros, which the cycle case below needs.
 * Zeus and hera are tied twice, by links of different kinds.
 */
const graph = normalizeGraphData({
  nodes: people,
  links: [
    { id: "1", from: "zeus", to: "ares", kind: "parent" },
    { id: "2", from: "ares", to: "eros", kind: "parent" },
    { id: "3", from: "zeus", to: "hera", kind: "partner", label: "Olimpo" },
    { id: "4", from: "zeus", to: "hera", kind: "cause" },
  ],
});

test("a stored board is repaired thing by thing", () => {
  // The first pin is mended: 1.7 is clamped to 1, the text "1" is no number and becomes 0, and the
  // empty nodeId goes. The second repeats the id a, so the earlier one wins. Null and the pin
  // without an id are dropped.
  const stored = [
    { ...pin, x: 1.7, y: "1", label: " El \n faro ", nodeId: "" },
    pin,
    null,
    { x: 1 },
    { ...pin, id: "b" },
  ];
  expect(normalizeMapData({ assetId: "", pins: stored, zoom: 2 })).toEqual({
    assetId: null,
    pins: [{ id: "a", x: 1, y: 0, label: "El faro" }, map.pins[1]],
  });
  const year = (value: unknown) => normalizeTimelineData({ events: [{ id: "a", year: value }] }).events[0]?.year;
  // Fractions are cut towards zero, so -44.5 becomes -44 and not -45. A year that is no finite
  // number is left out instead of becoming 0, which would be a year like the others.
  expect([312.9, -44.5, "5", Number.NaN].map(year)).toEqual([312, -44, undefined, undefined]);
  const note = "a\n".repeat(1500);
  expect(normalizeTimelineData({ events: [{ id: "a", note }] }).events[0]?.note).toHaveLength(2000);
  // All four share an id, yet the last one survives: a link to somebody unknown, to oneself or of
  // an unknown kind is dropped without using up its id.
  const links = [
    { id: "1", from: "zeus", to: "gaia", kind: "parent" },
    { id: "1", from: "zeus", to: "zeus", kind: "parent" },
    { id: "1", from: "zeus", to: "hera", kind: "aunt" },
    { id: "1", from: "zeus", to: "hera", kind: "ally", label: " " },
  ];
  expect(normalizeGraphData({ nodes: [...people, people[0]], links })).toEqual({
    nodes: people,
    links: [{ id: "1", from: "zeus", to: "hera", kind: "ally" }],
  });
});

test("sound data is read as the very same object", () => {
  expect(normalizeMapData(map)).toBe(map);
  expect(normalizeTimelineData(timeline)).toBe(timeline);
  expect(normalizeGraphData(graph)).toBe(graph);
  // Whatever can't be read as a graph gives one shared empty graph, so even this result keeps its
  // identity.
  expect(normalizeGraphData("nothing")).toBe(normalizeGraphData(null));
});

/**
 * These lists are longer than a board may hold. Reading cuts them down to the limit, so the next
 * addition must be refused.
 */
const fullMap = normalizeMapData({ pins: Array.from({ length: 600 }, (_, id) => ({ id: `${id}` })) });
const fullGraph = normalizeGraphData({ nodes: Array.from({ length: 600 }, (_, id) => ({ id: `${id}` })) });
const fullTimeline = normalizeTimelineData({ events: Array.from({ length: 1100 }, (_, id) => ({ id: `${id}` })) });
const byYear = sortByYear(timeline);

// Where two calls are nested, both are checked at once: if the inner one made a new object, the
// outer one could not give back the first.
test.each<[string, object, object]>([
  ["a pin too many", fullMap, addPin(fullMap, pin)],
  ["a node too many", fullGraph, addNode(fullGraph, { x: 0, y: 0, label: "" })],
  ["an event too many", fullTimeline, addEvent(fullTimeline, {})],
  ["the label a pin has", map, updatePin(map, "a", { label: "Faro" })],
  ["an unknown pin", map, removePin(movePin(map, "z", 0, 0), "z")],
  ["an unknown person", graph, removeGraphNode(updateGraphNode(graph, "z", { label: "" }), "z")],
  ["an unknown link", graph, removeLink(updateLink(graph, "z", { label: "" }), "z")],
  ["the first event moved up", timeline, moveEvent(timeline, "a", -1)],
  ["the last event moved down", timeline, moveEvent(timeline, "d", 1)],
  ["events in the order of their years", byYear, sortByYear(byYear)],
  ["an unknown event", timeline, removeEvent(moveEvent(timeline, "z", 1), "z")],
])("%s gives back the very same board", (_what, before, after) => expect(after).toBe(before));

test("a patch changes what it names", () => {
  expect(updatePin(map, "a", { nodeId: null }).pins).toEqual([{ id: "a", x: 0.5, y: 1, label: "Faro" }, map.pins[1]]);
  expect(movePin(map, "a", 2, 0.1).pins[0]).toEqual({ ...pin, x: 1, y: 0.1 });
  expect(setMapImage(map, null)).toEqual({ ...map, assetId: null });
  expect(updateGraphNode(graph, "hera", { nodeId: "ficha" }).nodes[1]).toEqual({ ...people[1], nodeId: "ficha" });
  expect(updateLink(graph, "3", { label: " " }).links[2]).not.toHaveProperty("label");
  // A null year takes the field away and an empty nodeId adds none. The scene, which the patch
  // doesn't name, stays.
  expect(updateEvent(timeline, "a", { year: null, nodeId: "", note: "Al alba" }).events[0]).toEqual({
    id: "a",
    title: "Coronación",
    date: "Año 5",
    note: "Al alba",
    sceneId: "scene",
  });
  expect(addEvent(timeline, { title: "Paz" }, "e").events.at(-1)).toEqual({
    id: "e",
    title: "Paz",
    date: "",
    note: "",
  });
});

test("events move one place, and stand by year when asked", () => {
  const order = ({ events }: TimelineData) => events.map(({ id }) => id).join("");
  expect(order(moveEvent(timeline, "b", -1))).toBe("bacd");
  // Year -10 comes first, then a and d in the order they had, as both are of year 5; b without a
  // year goes last.
  expect(order(sortByYear(timeline))).toBe("cadb");
});

// Partners are the same pair either way round, so hera to zeus repeats link 3, while a cause has a
// direction and may also run back. Eros as parent of zeus would close the chain zeus, ares, eros.
// Another kind between the same two people is no duplicate.
test.each([
  ["zeus", "gaia", "ally", "missing"],
  ["zeus", "zeus", "ally", "self"],
  ["hera", "zeus", "partner", "duplicate"],
  ["zeus", "ares", "parent", "duplicate"],
  ["eros", "zeus", "parent", "cycle"],
  ["hera", "zeus", "cause", null],
  ["zeus", "ares", "partner", null],
] as const)("a link from %s to %s as %s: %s", (from, to, kind, reason) => {
  const result = addLink(graph, { from, to, kind, label: " " }, "new");
  expect(result.ok ? null : result.reason).toBe(reason);
  if (result.ok) expect(result.data.links.at(-1)).toEqual({ id: "new", from, to, kind });
});

test("a full graph takes no link, and a person takes the links along", () => {
  const links = Array.from({ length: 2000 }, (_, id) => ({ id: `${id}`, from: "zeus", to: "hera", kind: "ally" }));
  const full = normalizeGraphData({ nodes: people, links });
  // This link would also repeat one that is there; the answer shows that the limit is checked
  // first.
  expect(addLink(full, { from: "zeus", to: "hera", kind: "ally" })).toEqual({ ok: false, reason: "limit" });
  expect(removeGraphNode(graph, "hera").links.map(({ id }) => id)).toEqual(["1", "2"]);
});
