/*
 * Runs sound and broken book documents and pages through the two validators and compares the exact
 * messages that come back. Each case starts from a small sound value and spoils some fields, so
 * the expected list also shows that the other fields raise nothing. The messages are Spanish, and
 * each begins with the path of the faulty field, with "$" as the root.
 */
import { expect, test } from "vitest";
import { validateLayoutDocument, validatePage } from "./validateLayout";

const edges = { top: 5, bottom: 5, inside: 5, outside: 5 };
const stamp = { id: "a", rev: 1, updatedAt: "2026-01-01T00:00:00.000Z" };
const document = {
  ...stamp,
  schemaVersion: 1,
  units: "mm",
  defaultPageSize: { width: 100, height: 150 },
  bleed: edges,
  facingPages: true,
  pageOrder: ["A"],
  masterOrder: [],
};
const page = { ...stamp, margins: edges, columns: { count: 1, gutter: 5 }, frames: [], guides: [] };
const frame = { id: "f", kind: "text", x: -5, y: 0, width: 10, height: 10 };

/**
 * A sound value gives an empty list, so a case that wrongly passes fails on the comparison and not
 * on a missing `errors`.
 */
const faultsOf = (result: ReturnType<typeof validateLayoutDocument | typeof validatePage>) =>
  result.ok ? [] : result.errors;

// Unknown fields such as `color` are neither refused nor dropped. A `size` that is present but
// undefined counts as absent.
test("what is sound comes back as it came, with whatever else it holds", () => {
  const [withMore, pageWithMore] = [
    { ...document, color: 1 },
    { ...page, masterId: null, frames: [frame], size: undefined },
  ];
  expect(validateLayoutDocument(withMore)).toEqual({ ok: true, value: withMore });
  expect(validatePage(pageWithMore)).toMatchObject({ ok: true });
});

test.each<[unknown, string[]]>([
  [null, ["$: debe ser un objeto"]],
  [{ ...document, id: "", rev: 1.5 }, ["$.id: debe ser un texto no vacío", "$.rev: debe ser un entero de 0 o más"]],
  [{ ...document, schemaVersion: "1" }, ['$.schemaVersion: se esperaba 1 y llegó "1"']],
  [{ ...document, schemaVersion: undefined }, ["$.schemaVersion: se esperaba 1 y llegó undefined"]],
  [
    { ...document, bleed: [], units: "pica" },
    ["$.units: debe ser mm, cm, pt o px", "$.bleed: debe ser un objeto { top, bottom, inside, outside }"],
  ],
  [{ ...document, pageOrder: ["A", "", "A"] }, ["$.pageOrder[1]: ID vacío", "$.pageOrder[2]: ID repetido «A»"]],
])("of the document %j it says %j", (value, faults) => {
  expect(faultsOf(validateLayoutDocument(value))).toEqual(faults);
});

// Messages come in the order of the check, not of the value: `align` is written before `imageCrop`
// here, yet the crop is reported first. In the last case the crop ends at 0.5 + 0.50005 = 1.00005,
// which is within the tolerance, so only the repeated frame ID is reported.
test.each<[object, string[]]>([
  [{ guides: undefined }, ["$.guides: debe ser una lista de guías"]],
  [
    { guides: [{ id: "g", orientation: "up", position: 1 }] },
    ["$.guides[0].orientation: debe ser horizontal o vertical"],
  ],
  [{ margins: { ...edges, inside: -1 } }, ["$.margins.inside: no puede ser negativo"]],
  [
    { columns: { count: 1.5, gutter: -1 } },
    ["$.columns.count: debe ser un entero de 1 o más", "$.columns.gutter: no puede ser negativo"],
  ],
  [
    { frames: [{ ...frame, kind: "note", width: 0, height: "9" }] },
    [
      "$.frames[0].kind: debe ser uno de text, image, shape, line",
      "$.frames[0].width: debe ser mayor que 0",
      "$.frames[0].height: debe ser un número",
    ],
  ],
  [
    { frames: [{ ...frame, align: "justify", imageCrop: { x: 0.5, y: 0, width: 0.6, height: 1 } }] },
    [
      "$.frames[0].imageCrop: debe ser un recorte {x, y, width, height} entre 0 y 1",
      "$.frames[0].align: debe ser left, center o right",
    ],
  ],
  [
    { frames: [{ ...frame, imageCrop: { x: 0.5, y: 0, width: 0.50005, height: 1 } }, frame] },
    ["$.frames[1].id: ID de marco repetido «f»"],
  ],
])("of a page with %j it says %j", (change, faults) => {
  expect(faultsOf(validatePage({ ...page, ...change }))).toEqual(faults);
});
