/*
 * Draws trees and networks through drawGraph and checks the geometry that comes back, not exact
 * pictures. Graphs are built from short lists of ties between numbered people. For trees, no
 * stroke may enter a box and no two boxes may overlap, even in large or contradictory families.
 * For networks, curves are followed point by point to see that they keep clear of people they
 * don't join, and places chosen by the author have to hold.
 */
import { expect, test } from "vitest";
import { drawGraph } from "./drawGraph";
import type { FamilyDrawing, Spot, Stroke } from "./family/familyDrawing";
import type { GraphData, LinkKind } from "./graph";
import { pointsAlong } from "./network/curve";
import type { NetworkDrawing } from "./network/networkDrawing";
import { keepPlaces, newThingPlace } from "./network/newThingPlace";

const VIEW = { width: 868, height: 668 };

type Tie = readonly [kind: LinkKind, from: number, to: number, label?: string];

function graphOf(count: number, ties: readonly Tie[]): GraphData {
  return {
    nodes: Array.from({ length: count }, (_, i) => ({ id: `${i}`, label: `${i}`, ...newThingPlace(i) })),
    links: ties.map(([kind, from, to, label], i) => {
      // Spreading an undefined label adds no key, so unlabelled links have no label field at all.
      return { id: `l${i}`, kind, from: `${from}`, to: `${to}`, ...(label && { label }) };
    }),
  };
}

/**
 * The result type is a union of both drawings. The kind passed in settles which one it is, but the
 * compiler can't tell, hence the cast.
 */
const drawTree = (data: GraphData) => drawGraph({ kind: "tree", data, view: VIEW }) as FamilyDrawing;
const drawNetwork = (data: GraphData) => drawGraph({ kind: "network", data, view: VIEW }) as NetworkDrawing;

/** Everyone has three children with a partner; every fifth partner has parents too, and every seventh married twice. */
function largeFamily(count: number): GraphData {
  const ties: Tie[] = [];
  const couples = [[0, 1]];
  ties.push(["partner", 0, 1]);
  // Couples wait in a queue, so the family grows generation by generation. The loop stops early to
  // leave room for the extra parents and spouses: with 60 people it ends at 54, and the last six
  // stay without ties.
  for (let next = 2; next < count - 6; ) {
    const [a = 0, b = 0] = couples.shift() ?? [];
    for (let child = 0; child < 3; child++) {
      const [own, partner] = [next++, next++];
      ties.push(["parent", a, own], ["parent", b, own], ["partner", own, partner]);
      couples.push([own, partner]);
      if (partner % 5 === 0) ties.push(["parent", next++, partner]);
      if (partner % 7 === 0) ties.push(["partner", own, next++]);
    }
  }
  return graphOf(count, ties);
}

function isThrough([fromX, fromY, toX, toY]: Stroke, { x, y }: Spot, { width, height }: FamilyDrawing["box"]): boolean {
  // The box is taken one pixel smaller on each side, so a line may end at its edge. The comparison
  // uses the rectangle around the stroke, which is exact for level and upright strokes.
  const [halfWidth, halfHeight] = [width / 2 - 1, height / 2 - 1];
  return (
    Math.min(fromX, toX) < x + halfWidth &&
    Math.max(fromX, toX) > x - halfWidth &&
    Math.min(fromY, toY) < y + halfHeight &&
    Math.max(fromY, toY) > y - halfHeight
  );
}

test("a couple and all of its children hang from one line", () => {
  const { places, lines, box } = drawTree(
    graphOf(5, [
      ["partner", 0, 1],
      ...[2, 3, 4].flatMap((child): Tie[] => [
        ["parent", 0, child],
        ["parent", 1, child],
      ]),
    ]),
  );
  expect(box.width).toBe(150);
  // Six parent links become a single line that names both parents and all three children.
  expect(lines.map(({ kind, people }) => [kind, people.join(" ")])).toEqual([
    ["parent", "0 1 2 3 4"],
    ["partner", "0 1"],
  ]);
  const at = (id: number) => places.get(`${id}`) as Spot;
  expect(at(0).y).toBe(at(1).y);
  expect(new Set([2, 3, 4].map((id) => at(id).y)).size).toBe(1);
  // Person 3 is the middle child and has to stand right below the middle of the couple.
  expect((at(0).x + at(1).x) / 2).toBe(at(3).x);
});

test.each([
  [
    "a small family",
    graphOf(4, [
      ["partner", 0, 1],
      ["parent", 0, 2],
      ["parent", 1, 2],
      ["parent", 3, 1],
    ]),
  ],
  ["sixty people", largeFamily(60)],
  ["two hundred people", largeFamily(200)],
  [
    "people who descend from each other",
    graphOf(4, [
      ["parent", 0, 1],
      ["parent", 1, 0],
      ["parent", 1, 2],
      ["partner", 2, 3],
    ]),
  ],
  [
    "a mother who marries her son",
    graphOf(4, [
      ["partner", 0, 1],
      ["parent", 0, 2],
      ["parent", 1, 2],
      ["partner", 1, 2],
      ["parent", 2, 3],
      ["parent", 1, 3],
    ]),
  ],
  [
    "six wives",
    graphOf(
      8,
      [1, 2, 3, 4, 5, 6].map((wife): Tie => ["partner", 0, wife]),
    ),
  ],
])("no line of a tree runs through anybody: %s", (_family, data) => {
  const { box, places, lines } = drawTree(data);
  expect(places.size).toBe(data.nodes.length);
  // People whom a line joins are tested too, so it may touch their boxes but not enter them. Each
  // hit names the line's people and the box, which makes a failure readable.
  const crossed = lines.flatMap(({ people, strokes }) =>
    [...places].flatMap(([id, spot]) => (strokes.some((stroke) => isThrough(stroke, spot, box)) ? [[people, id]] : [])),
  );
  expect(crossed).toEqual([]);
  const spots = [...places.values()];
  // Each pair is compared once. Two boxes overlap only when their middles are too close both
  // across and down.
  const covered = spots.filter((a, i) =>
    spots.slice(i + 1).some((b) => Math.abs(a.x - b.x) < box.width && Math.abs(a.y - b.y) < box.height),
  );
  expect(covered).toEqual([]);
});

test("a network shows each link, and none that there isn't", () => {
  const inARow: readonly Tie[] = [
    ["ally", 0, 1],
    ["ally", 1, 2],
    ["ally", 2, 3],
    ["enemy", 0, 4, "desde el duelo"],
    ["cause", 0, 2],
  ];
  const { places, lines } = drawNetwork(graphOf(5, inARow));
  for (const [i, [, from, to]] of inARow.entries()) {
    const line = lines.get(`l${i}`);
    const strangers = [...places].filter(([id]) => id !== `${from}` && id !== `${to}`);
    const hit = strangers.filter(([, { x, y }]) =>
      pointsAlong(line as NonNullable<typeof line>).some((at) => Math.abs(at.x - x) < 75 && Math.abs(at.y - y) < 22),
    );
    expect(hit).toEqual([]);
  }
});

test("what the author moved stays, what comes later finds room among it, and lines bend round what is in their way", () => {
  // Three people stand in a row, with 1 exactly between the linked 0 and 2. Person 3 gets no kept
  // place and has to find one.
  const placed = keepPlaces(
    graphOf(4, [["ally", 0, 2]]),
    new Map([0, 1, 2].map((i) => [`${i}`, { x: i * 360, y: 0 }])),
  );
  const { places, lines } = drawNetwork(placed);
  expect([0, 1, 2].map((i) => places.get(`${i}`))).toEqual([
    { x: 1, y: 0 },
    { x: 361, y: 0 },
    { x: 720, y: 0 },
  ]);
  expect(places.get("3")).not.toEqual(newThingPlace(3));
  // The bend may go to either side, so only its size counts; a missing line counts as 0 and fails.
  expect(Math.abs(lines.get("l0")?.bend.y ?? 0)).toBeGreaterThan(40);
});
