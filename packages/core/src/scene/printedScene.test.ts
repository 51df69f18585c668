import { expect, test } from "vitest";
import { docFrom } from "./docFrom";
import { printedScene } from "./printedScene";
import type { SceneContent, SceneNode } from "./sceneContent";

const typesOf = ({ content }: SceneContent) => content.map((block) => block?.type).join(" ");

test.each<[string, string, string[], string]>([
  ["the scene's name is its title", "Capítulo 1", ["CAPITULO 1.", "Uno"], "chapterTitle paragraph"],
  ["a file's name lacks some signs", "Cap. 3 - ¿Quién", ["", "Cap. 3: ¿Quién?"], "paragraph chapterTitle"],
  ["further down it is text", "El faro", ["Uno", "El faro"], "paragraph paragraph"],
  ["said by somebody, it is text", "Nadie", ["—Nadie."], "paragraph"],
  ["signs have no name", "…", ["…"], "paragraph"],
  ["a break opens a scene", "Uno", ["* * *", "Uno"], "sceneBreak paragraph"],
  ["signs part scenes", "", ["a", "***", "⁂", " — ", "___", "*", "- - -"], `paragraph${" sceneBreak".repeat(6)}`],
  ["other signs don't", "", ["**", "——", "····", "…", "-"], Array(5).fill("paragraph").join(" ")],
])("in a book %s", (_rule, name, lines, types) => {
  expect(typesOf(printedScene(docFrom(...lines), name))).toBe(types);
});

test("a book leaves the fields of fichas alone, and the paragraph in which the author is writing", () => {
  const blocks = [
    { type: "subtitle" },
    ...docFrom("—").content,
    null as unknown as SceneNode,
    ...docFrom("***").content,
  ];
  const scene: SceneContent = { type: "doc", content: blocks };
  expect(typesOf(printedScene(scene, "", 3))).toBe("subtitle paragraph  paragraph");
  const [again, once] = [printedScene(scene, ""), printedScene(scene, "")];
  expect(again.content[3]).toBe(once.content[3]); // or the pages would draw it at each key
});
