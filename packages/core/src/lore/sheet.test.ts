/*
 * Checks that a ficha cut at its subtitles can be joined again without loss, and that its sections
 * land in the right groups of the sheet. Expected groups are written as `id:indices`, where an
 * index is the section's place in the text and not on the sheet.
 */
import { expect, test } from "vitest";
import { docFrom } from "../scene/docFrom";
import type { SceneContent } from "../scene/sceneContent";
import { fichaContent } from "./fichaContent";
import { arrangeSheet, composeSheet, parseSheet } from "./sheet";

const marked: SceneContent = {
  type: "doc",
  content: [
    {
      type: "subtitle",
      attrs: { align: "center" },
      content: [
        { type: "text", text: "Mie", marks: [{ type: "italic" }] },
        { type: "hardBreak" },
        { type: "text", text: "dos" },
      ],
    },
    { type: "subtitle" },
    { type: "epigraph", content: [{ type: "text", text: "El mar." }] },
  ],
};

test.each([
  ["a text without fields", docFrom("Uno", "", "# Dos")],
  ["a text before the fields", docFrom("Uno", "## Miedos", "El mar", "", "## Notas")],
  ["formatted fields", marked],
  ["blocks that nobody knows", { type: "doc", content: [null, { type: "subtitle" }, 7, { kind: "?" }] } as never],
  ["nothing", { type: "doc", content: [] } as const],
])("%s comes back from its sheet block by block", (_what, content) => {
  const composed = composeSheet(parseSheet(content));
  expect(composed).toEqual(content);
  // toEqual would accept copies. The blocks must be the very same objects.
  composed.content.forEach((block, i) => {
    expect(block).toBe(content.content[i]);
  });
});

test("a title is the text of its subtitle", () => {
  expect(parseSheet(marked).sections.map(({ title }) => title)).toEqual(["Miedos", ""]);
  expect(parseSheet(null as never)).toEqual({ preamble: [], sections: [] });
});

// Fields follow the layout, so Motivación (1) comes before Miedos (0). Titles must match exactly
// and each field takes one section: "notas" (0) and the second "Notas" (2) end among the extras. A
// project's own kind has no template, so there even Notas is an extra.
test.each([
  [
    "character",
    fichaContent("character"),
    "identity:0,1,2,3,4,5 look:6,7 character:8 drives:9,10,11,12 skills:13 story:14 relations:15 arc:16,17 notes:18",
  ],
  ["place", fichaContent("place"), "fields:0,1,2,3,4,5,7,8 wide-Historia:6 wide-Notas:9"],
  ["character", docFrom("## Miedos", "## Motivación", "## Apodo"), "drives:1,0 extras:2"],
  ["event", docFrom("## notas", "## Notas", "## Notas", "## Causas"), "fields:3 wide-Notas:1 extras:0,2"],
  ["c-dioses", docFrom("## Notas", "## Poder"), "extras:0,1"],
  [undefined, docFrom("Sin campos"), ""],
])("the sheet of a %s", (kind, content, expected) => {
  const groups = arrangeSheet(kind, parseSheet(content).sections);
  expect(groups.map(({ id, indices }) => `${id}:${indices}`).join(" ")).toBe(expected);
});
