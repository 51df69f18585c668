import { expect, test } from "vitest";
import { newBoard } from "../boards/newBoard";
import { newGlossaryEntry } from "../glossary/newGlossaryEntry";
import { newNote } from "../notes/notes";
import { markDeleted } from "../record/entityMeta";
import { newId } from "../record/id";
import { docFrom } from "../scene/docFrom";
import { nodesIn, nodeText } from "../scene/nodeText";
import { newDocumentRecord } from "../store/newDocumentRecord";
import { joinRecords } from "./joinRecords";

const now = new Date("2026-03-02T10:00:00.000Z");

function join(kind: "doc" | "note" | "glossary" | "board", [base, ours, theirs]: readonly (object | null)[]) {
  const texts = {
    base: base ? JSON.stringify(base) : null,
    ours: JSON.stringify(ours),
    theirs: JSON.stringify(theirs),
  };
  const [here, there] = [texts, { ...texts, ours: texts.theirs, theirs: texts.ours }].map((each) =>
    joinRecords(kind, each, now),
  );
  expect(here).toBe(there); // whichever device does it
  return here && JSON.parse(here);
}

test.each([
  [
    "one text that both have changed",
    "¿Qué hora es?",
    "¿Qué hora es ya?",
    "¿Es de noche?",
    "¿Es de noche? ¿Qué hora es ya?",
  ],
  ["a text that one has written on in", "¿Es?", "¿Es tarde?", "¿Es tarde? Mirar el mapa.", "¿Es tarde? Mirar el mapa."],
  ["what both have added to it", "¿Es?", "¿Es? Mirar.", "¿Es? Preguntar. Ya.", "¿Es? Preguntar. Ya. Mirar."],
  ["what both have added, each on another side", "¿Es?", "¿Es? Mirar.", "Mirar. ¿Es?", "Mirar. ¿Es?"],
  ["what each has taken out of it", "¿Es? Mirar.", "¿Es?", "Mirar.", ""],
  ["two texts of which nobody knows the past", null, "Ana", "Bruno", "Bruno / Ana"],
  ["a third one on top of both", "Bruno / Ana", "Bruno / Ana / Eva", "Bruno / Inés", "Bruno / Inés / Eva"],
  ["a deletion of what the other has changed", "Ana", "†Ana", "Ana y Eva", "Ana y Eva"],
  ["a deletion of what the other has only ticked off", "Ana", "†Ana", "Ana", "†Ana"],
  ["a deletion, and nobody knows the past", null, "Ana y Eva", "†Ana", "Ana y Eva"],
])("of %s no word is lost in a note, and nobody is asked", (_what, base, ours, theirs, joined) => {
  const note = newNote(newId());
  const texts = [base, ours, theirs].map((text, side) =>
    text === null
      ? null
      : {
          ...note,
          text: text.replace("†", ""),
          deletedAt: text.startsWith("†") ? now.toISOString() : null,
          resolved: side > 1,
          rev: 1 + side,
        },
  );
  const { text, deletedAt, rev } = join("note", texts);
  expect([`${deletedAt ? "†" : ""}${text}`, rev]).toEqual([joined, 4]);
});

test("a word of the glossary keeps both names and both definitions", () => {
  const word = newGlossaryEntry("Faro");
  const define = (term: string, ...lines: string[]) => ({ ...word, term, definition: docFrom(...lines), rev: 1 });
  const joined = join("glossary", [
    define("Faro", "Una torre.", "Da luz."),
    { ...define("Farola", "Una torre alta.", "Da luz."), aliases: ["fanal"] },
    { ...define("El faro", "Una torre vieja.", "Da luz.", "Está en el cabo."), rev: 2 },
  ]);
  expect(joined).toMatchObject({
    term: "El faro",
    aliases: ["fanal", "Farola"],
    definition: docFrom("Una torre vieja.", "Una torre alta.", "Da luz.", "Está en el cabo."),
    status: "defined",
  });
  const inOtherOrder = { ...define("Faro", "Da luz.", "Una torre.", "Vieja."), rev: 2 };
  const { definition } = join("glossary", [null, define("Faro", "Una torre.", "Da luz."), inOtherOrder]);
  expect(definition).toEqual(inOtherOrder.definition);
  const withMore = { ...define("Faro", "Una torre.", "Da luz."), rev: 2 };
  expect(join("glossary", [null, define("Faro", "Una torre. Es vieja."), withMore])).toMatchObject({
    definition: docFrom("Una torre. Es vieja.", "Da luz."),
  });
});

test.each([
  ["says something else, and nobody knows the past", null, "Uno. Dos.", "Uno. Dos y medio. Tres.", null],
  [
    "is only written on, and nobody knows the past",
    null,
    "Uno. Dos",
    "Uno. Dos y medio. Tres.",
    "Uno. Dos y medio. Tres.",
  ],
  ["has all that both have added", "Uno.", "Uno. Dos.", "Uno. Dos. Tres.", "Uno. Dos. Tres."],
  ["still has what the other took out", "Uno. Dos.", "Uno. Tres.", "Uno. Dos. Tres. Cuatro.", null],
])("of two texts of a scene, one %s", (_what, base, ours, theirs, joined) => {
  const record = newDocumentRecord(newId(), docFrom(), now);
  const [old, here, there] = [base, ours, theirs].map(
    (text, rev) => text && { ...record, rev, content: docFrom(...text.split(/(?<=[.]) /)) },
  );
  const scene = join("doc", [old || null, here || null, there || null]);
  expect(scene && nodesIn(scene.content).map(nodeText).join(" ")).toBe(joined);
});

test("a map that one has drawn on wins over its deletion, and two drawings are for the author to settle", () => {
  const map = newBoard("sketch", "Costa");
  const [deleted, drawn] = [markDeleted(map, now), { ...map, data: { lands: [1] } }];
  expect(join("board", [null, deleted, drawn])).toMatchObject({ deletedAt: null, data: drawn.data });
  expect(join("board", [null, map, drawn])).toBeNull();
});
