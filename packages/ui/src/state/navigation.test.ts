/*
 * Checks visit and without, which take a history and return one without touching a store, on
 * places written as short names. In the table the current place is expected to be the last one
 * left.
 */
import { expect, test } from "vitest";
import { type Place, type PlaceHistory, visit, without } from "./navigation";

/**
 * "write:a" gives the view write with the id a; a name without a colon, such as "maps", gets the
 * id null.
 */
const place = (name: string): Place => {
  const [view = "", id = null] = name.split(":");
  return { view, id } as Place;
};

function walk(...names: string[]): PlaceHistory {
  return names.map(place).reduce(visit, { places: [], index: -1 });
}

test.each([
  ["the same place counts once", walk("write:a", "write:a", "lore:all"), ["write:a", "lore:all"]],
  [
    "going somewhere new forgets the places ahead",
    visit({ ...walk("write:a", "write:b"), index: 0 }, place("maps")),
    ["write:a", "maps"],
  ],
  [
    "no scene is nothing to come back to",
    walk("write", "write:a", "lore:all", "write", "write:b"),
    ["write:a", "lore:all", "write:b"],
  ],
  ["nor does it part a place from itself", walk("write:a", "write", "write:a"), ["write:a"]],
])("%s", (_rule, { places, index }, expected) => {
  expect(places.map(({ view, id }) => (id ? `${view}:${id}` : view))).toEqual(expected);
  expect(index).toBe(expected.length - 1);
});

test("places that are gone are left out, ahead and behind", () => {
  // The current place is the second write:a. With b and c gone, the two write:a behind meet and
  // count once, so the index falls from 2 to 0 while maps stays ahead.
  const history = { ...walk("write:a", "write:b", "write:a", "write:c", "maps"), index: 2 };
  const { places, index } = without(history, ({ id }) => id === "b" || id === "c");
  expect([places.map(({ view, id }) => id ?? view), index]).toEqual([["a", "maps"], 0]);
});

test("a long history loses its oldest places", () => {
  // One place more than is kept: write:0 drops out, and the index stays on the last one, 99.
  const { places, index } = walk(...Array.from({ length: 101 }, (_, i) => `write:${i}`));
  expect([places.length, places[0]?.id, index]).toEqual([100, "1", 99]);
});
