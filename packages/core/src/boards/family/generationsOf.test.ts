/*
 * Checks `generationsOf` with families written as short texts. `familyFrom` turns a text into
 * graph data, and `rowsOf` writes the generations back as text, with " / " between rows, so that a
 * case is one line of input and one of output.
 */
import { expect, test } from "vitest";
import { type GraphData, normalizeGraphData } from "../graph";
import { generationsOf } from "./generationsOf";

/** "a+b>c,d" makes a and b partners and the parents of c and d; "a b" are people without links. */
function familyFrom(text: string): GraphData {
  // People stand in the order in which the text first names them, and the expected rows keep that
  // order.
  const people = [...new Set(text.match(/\w+/g))].map((id) => ({ id }));
  const links = text.split(" ").flatMap((household) => {
    const [parents = [], children = []] = household.split(">").map((ids) => ids.split(/[+,]/));
    const [first, ...others] = parents;
    // "a+b>c" gives a partner link from a to b and parent links from a to c and from b to c. A
    // lone "a" gives no links.
    return [
      ...others.map((to) => ({ kind: "partner", from: first, to })),
      ...parents.flatMap((from) => children.map((to) => ({ kind: "parent", from, to }))),
    ];
  });
  return normalizeGraphData({ nodes: people, links: links.map((link, i) => ({ id: `${i}`, ...link })) });
}

/** The generations from above. */
function rowsOf(data: GraphData): string {
  const rows: string[][] = [];
  for (const [id, generation] of generationsOf(data)) {
    rows[generation] ??= [];
    rows[generation].push(id);
  }
  return rows.map((row) => row.join(" ")).join(" / ");
}

// In the last case a and b push each other down until the passes run out, at 11 and 12. Closing up
// the empty rows makes that 2 and 3, below c and d.
test.each([
  ["a marriage and its child", "a+b>c c+d>e", "a b / c d / e"],
  ["people without links stay above", "c b a", "c b a"],
  ["both marriages of a widow", "a+b>c a+d>e", "a b d / c e"],
  ["who married in stands on the row of the partner", "a>b b>c z+c y>z", "a y / b / c z"],
  [
    "a partner who is a descendant",
    "laius+jocasta>oedipus jocasta+oedipus>antigone",
    "laius jocasta / oedipus / antigone",
  ],
  ["people who descend from each other", "a>b b>a c>d", "c / d / a / b"],
])("%s", (_family, text, rows) => expect(rowsOf(familyFrom(text))).toBe(rows));
