/*
 * Checks the family tree layout through small families written as text. The text becomes people
 * and links, passes through the same normalizing as stored graphs, is laid out, and is written
 * back as rows of ids, so that a case reads as text in and text out. A separate test checks exact
 * coordinates.
 */
import { expect, test } from "vitest";
import { layoutTree } from "./familyTree";
import { type GraphData, normalizeGraphData } from "./graph";

/** "a+b>c,d" makes a and b partners and the parents of c and d; "a b" are people without links. */
function familyFrom(text: string): GraphData {
  // The set keeps a name that occurs in several households as one person, in the order of first
  // mention.
  const people = [...new Set(text.match(/\w+/g))].map((id) => ({ id }));
  const links = text.split(" ").flatMap((household) => {
    const [parents = [], children = []] = household.split(">").map((ids) => ids.split(/[+,]/));
    const [first, ...others] = parents;
    // Partners are linked to the first name alone: "a+b+c" would join a with b and a with c, but
    // not b with c.
    return [
      ...others.map((to) => ({ kind: "partner", from: first, to })),
      ...parents.flatMap((from) => children.map((to) => ({ kind: "parent", from, to }))),
    ];
  });
  return normalizeGraphData({ nodes: people, links: links.map((link, i) => ({ id: `${i}`, ...link })) });
}

/** The generations from above, each from left to right. */
function rowsOf(data: GraphData): string {
  const places = [...layoutTree(data, { gapX: 1, gapY: 1 })].sort(([, a], [, b]) => a.y - b.y || a.x - b.x);
  const generations = [...new Set(places.map(([, { y }]) => y))];
  // With gaps of 1, y equals the generation, so this fails if a row number is skipped or the top
  // isn't 0.
  expect(generations).toEqual([...generations.keys()]);
  return generations.map((row) => places.flatMap(([id, { y }]) => (y === row ? id : [])).join(" ")).join(" / ");
}

// In the last case a and b push each other down until the passes run out, at rows 11 and 12, while
// c and d stay at 0 and 1. Closing the empty rows leaves four.
test.each([
  ["a marriage and its child", "a+b>c c+d>e", "a b / c d / e"],
  ["people without links stay above", "c b a", "c b a"],
  ["children stand under their own parents", "a+b c+d c>y a>x", "a b c d / x y"],
  ["both marriages of a widow", "a+b>c a+d>e", "a b d / c e"],
  ["who married in stands on the row of the partner", "a>b b>c z+c y>z", "a y / b / c z"],
  [
    "a partner who is a descendant",
    "laius+jocasta>oedipus jocasta+oedipus>antigone",
    "laius jocasta / oedipus / antigone",
  ],
  ["people who descend from each other", "a>b b>a c>d", "c / d / a / b"],
])("%s", (_family, text, rows) => expect(rowsOf(familyFrom(text))).toBe(rows));

test("every row is centred, and the gaps are those asked for", () => {
  const family = familyFrom("a+b>c c+d>e");
  // Two people in a row stand at (0 - 0.5) * 190 = -95 and at 95; a single one stands at 0.
  expect([...layoutTree(family, { gapX: 190, gapY: 130 }).entries()]).toEqual([
    ["a", { x: -95, y: 0, generation: 0 }],
    ["b", { x: 95, y: 0, generation: 0 }],
    ["c", { x: -95, y: 130, generation: 1 }],
    ["d", { x: 95, y: 130, generation: 1 }],
    ["e", { x: 0, y: 260, generation: 2 }],
  ]);
  // Without options the gap is 200, so the first of three stands at (0 - 1) * 200.
  expect(layoutTree(familyFrom("a b c")).get("a")?.x).toBe(-200);
});
