import { contentPlainText, type SceneContent } from "@marlevo/core";
import { expect, test } from "vitest";
import { openNovel } from "./openNovel.fixture";

const NOVEL = {
  "I/Uno": ["# Faro", "El faro y Torre Alta.", "Otro FARO."],
  "I/Dos": ["La torre del faro."],
  "I/Tres": ["Llueve."],
  "Biblia/Faro": ["Un faro."],
};

test("the words of the glossary get their italics scene by scene, each kept as it was before", async () => {
  const { host, outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  const { glossary, glossaryItalic } = controller;
  for (const word of ["torre alta", "torre", "faro"]) await glossary.sendTerm(word);
  await controller.select(idOf("Tres"));
  type("Llueve en el faro.");

  const preview = await glossaryItalic.preview();
  expect(preview.terms.map(({ term, count }) => [term, count])).toEqual([
    ["faro", 4],
    ["torre", 2],
    ["torre alta", 1],
  ]);
  expect(preview.scenes.map(({ title, count }) => [title, count])).toEqual([
    ["Uno", 3],
    ["Dos", 2],
    ["Tres", 1],
  ]);
  expect(preview.total).toBe(6);

  const works = outside.before("saveDocument", (document) => {
    if ((document as { id: string }).id === idOf("Dos")) throw new Error("Disco lleno");
  });
  const [faro, torre] = preview.terms.map(({ entryId }) => entryId);
  const scenes = preview.scenes.map(({ nodeId }) => nodeId);
  const result = await glossaryItalic.apply([faro ?? ""], scenes);
  works();
  expect(result).toMatchObject({ total: 3, skipped: [{ title: "Dos", reason: "Disco lleno" }] });
  expect(italicsOf(controller.currentContent())).toEqual(["faro"]);
  expect(italicsOf((await host.loadDocument(idOf("Uno"))).content)).toEqual(["faro", "FARO"]);
  expect(await savedTextOf("Uno")).toBe("Faro\nEl faro y Torre Alta.\nOtro FARO.");
  const [kept] = await host.listSnapshots(idOf("Tres"));
  expect(contentPlainText((await host.loadSnapshot(idOf("Tres"), kept?.id ?? "")).content)).toBe("Llueve en el faro.");

  await glossaryItalic.apply([torre ?? ""], scenes);
  expect(await host.listSnapshots(idOf("Tres"))).toHaveLength(1); // it had nothing left to change
  expect(getState().notice).toBeNull();
});

test("a word is found in all its forms, however many, and where it was typed a moment ago", async () => {
  const { outside, controller, idOf, type } = await openNovel(NOVEL);
  await controller.select(idOf("Tres"));
  type("Tajamar y malecón.");
  const forms = ["tajamar", ...Array.from({ length: 60 }, (_, i) => `forma${i}`), "malecón", "faro"];
  const places = await controller.findOccurrences(forms);
  expect(places.map(({ title, matches }) => [title, matches])).toEqual([
    ["Uno", 3],
    ["Tres", 2],
    ["Dos", 1],
    ["Faro", 1],
  ]);
  outside.failing("glossaryOccurrences");
  await expect(controller.findOccurrences(["faro"])).rejects.toThrow();
});

function italicsOf(content: SceneContent | null): readonly (string | undefined)[] {
  const runs = content?.content.flatMap((block) => block.content ?? []) ?? [];
  return runs.filter((run) => run.marks?.some(({ type }) => type === "italic")).map((run) => run.text);
}
