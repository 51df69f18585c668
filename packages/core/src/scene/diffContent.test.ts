import { expect, test } from "vitest";
import { type ContentDiff, diffContent } from "./diffContent";
import { docFrom } from "./docFrom";

test.each([
  ["equal texts", ["a b", "c"], ["a b", "", "c"], "a b | c"],
  [
    "an edited paragraph",
    ["uno dos tres cuatro cinco"],
    ["uno dos tres  seis cinco"],
    "uno dos tres[- cuatro][+  seis] cinco",
  ],
  [
    "a paragraph written anew",
    ["uno dos tres cuatro cinco"],
    ["uno seis siete ocho nueve"],
    "-uno dos tres cuatro cinco | +uno seis siete ocho nueve",
  ],
  ["a new paragraph between two", ["a", "c"], ["a", "b", "c"], "a | +b | c"],
  ["a changed paragraph of punctuation", ["…"], ["?!"], "-… | +?!"],
  ["nothing before", [], ["a", "b"], "+a | +b"],
])("%s", (_case, before, after, shown) => {
  expect(show(diffContent(docFrom(...before), docFrom(...after)))).toBe(shown);
});

test("the words that came and went are counted", () => {
  const diff = diffContent(docFrom("uno dos tres cuatro", "fin"), docFrom("uno dos tres cinco seis"));
  expect(diff).toMatchObject({ addedWords: 2, removedWords: 2, changedBlocks: 2 });
});

test("words in italics are the same words in another format", () => {
  const [plain, other] = [docFrom("El faro"), docFrom("El faro")];
  const italic = {
    ...other,
    content: [{ type: "paragraph", content: [{ type: "text", text: "El faro", marks: [{ type: "italic" }] }] }],
  };
  expect(diffContent(plain, other)).toMatchObject({ changedBlocks: 0, isSameFormat: true });
  expect(diffContent(plain, italic)).toMatchObject({ changedBlocks: 0, isSameFormat: false });
});

test("three edits in a whole novel show as three edits", () => {
  const lines = Array.from({ length: 5000 }, (_, i) => (i % 3 === 0 ? "—Sí." : `Línea ${i}`));
  const diff = diffContent(docFrom(...lines), docFrom("Nueva", ...lines.toSpliced(2500, 1), "Fin"));
  expect(diff).toMatchObject({ addedWords: 2, removedWords: 2, changedBlocks: 3 });
});

function show(diff: ContentDiff): string {
  const signs = { same: "", removed: "-", added: "+" };
  return diff.blocks
    .map(({ kind, parts }) => {
      const texts = parts.map((part) =>
        kind === "changed" && part.kind !== "same"
          ? `[${signs[part.kind]}${part.text}]`
          : `${signs[part.kind]}${part.text}`,
      );
      return texts.join("");
    })
    .join(" | ");
}
