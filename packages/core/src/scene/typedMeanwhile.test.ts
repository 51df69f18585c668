import { expect, test } from "vitest";
import { docFrom } from "./docFrom";
import { markedDoc, showMarks } from "./markedDoc.fixture";
import { contentPlainText } from "./nodeText";
import { takeCaret, typedSince, withTyped } from "./typedMeanwhile";

test.each<[string, string, string, string, number, string]>([
  ["into its own paragraph", "uno|dos", "uno|dos y tres", "uno|dos", 1, "uno|dos y tres"],
  ["into the chapter that begins there now", "a|# B|b", "a|# B|b, c|d", "# B|b", 1, "B|b, c|d"],
  ["below it, and it stays whole", "uno|dos", "uno|dos|tres", "cero|uno|dos", 2, "cero|uno|dos|tres"],
  ["above all others", "uno", "cero|uno", "uno|dos", 0, "cero|uno|dos"],
  [
    "behind a name that was replaced",
    "Ana y Ana sub|x",
    "Ana y Ana subió|x",
    "Eva y Eva sub|x",
    0,
    "Eva y Eva subió|x",
  ],
  [
    "in two paragraphs",
    "Ana subió. Bajó.",
    "Ana subió.|Y bajó. Bajó.",
    "Eva subió. Bajó.",
    0,
    "Eva subió.|Y bajó. Bajó.",
  ],
  ["in place of its last letters", "Ana suve", "Ana sube", "Eva suve", 0, "Eva sube"],
  ["in neighbours", "Ana uno|Ana dos", "Ana uno, y|Ana dos, y", "Eva uno|Eva dos", 0, "Eva uno, y|Eva dos, y"],
  [
    "at both ends of a paragraph",
    "Ese día Ana baja",
    "Y ese día Ana baja, al fin",
    "Ese día Eva baja",
    0,
    "Y ese día Eva baja, al fin",
  ],
  ["far apart", "uno|Ana baja|tres", "uno|y|Ana baja|tres, y", "uno|Eva baja|tres", 0, "uno|y|Eva baja|tres, y"],
  [
    "into a text that has nothing of the old one",
    "Palabras de hoy",
    "Palabras de hoy, y más",
    "Así era.",
    0,
    "Así era., y más",
  ],
  ["at the end when its paragraph is gone", "uno|Hoy escribo", "uno|Hoy, sí, escribo", "Así era", 1, "Así era, sí,"],
  [
    "in a paragraph of its own when it was begun in one",
    "uno|",
    "uno|y dos",
    "cero|tres|seis",
    1,
    "cero|tres|y dos|seis",
  ],
  ["as a whole word when the one it was made of is gone", "Ya no", "Ya nunca", "Así era", 0, "Así era nunca"],
  ["without the next word when that is gone", "uno|Hoy escribo", "uno|Hoy y sescribo", "Así era", 1, "Así era y s"],
  ["apart from the word that is the last one now", "Ana va al mar", "Ana va hoy al mar", "Ana va", 0, "Ana va hoy"],
  ["whole before a word that begins like it", "tres", "todo tres", "Así era", 0, "todo Así era"],
  [
    "in two paragraphs, with a new one between them",
    "uno|Ana va",
    "uno, y|dos|Ana va, y",
    "uno|Eva va",
    0,
    "uno, y|dos|Eva va, y",
  ],
])("what was typed while a text was changed stands %s", (_place, before, typed, next, block, after) => {
  const [old, now, changed] = [before, typed, next].map((text) => docFrom(...text.split("|")));
  const written = old && now ? typedSince(old, now) : [];
  const moved = block - (written[0]?.block ?? 0);
  const made = written.reduceRight((text, each) => text && withTyped(text, each.block + moved, each), changed);
  expect(made && contentPlainText(made)).toBe(after.replaceAll("|", "\n"));
});

test("the caret stands behind the letter typed last, wherever that went", () => {
  const [before, now] = [docFrom("uno", "Ana va al mar"), docFrom("uno", "Ana va hoy al mar")];
  const [typed] = typedSince(before, now, { block: 1, offset: 10 });
  const { text, caret } = takeCaret(typed ? withTyped(docFrom("Ana va"), 1, typed) : now);
  expect([contentPlainText(text), caret?.block, caret?.offset]).toEqual(["Ana va hoy", 0, 10]);
});

test("the word between a deleted one and the caret does not come along", () => {
  const written = typedSince(docFrom("Ayer y hoy sube Ana"), docFrom("Ayer y hoy Ana"), { block: 0, offset: 7 });
  const made = written.reduceRight((text, each) => withTyped(text, 0, each), docFrom("Ayer y hoy Ana"));
  expect(contentPlainText(takeCaret(made).text)).toBe("Ayer y hoy Ana");
});

test("italics and notes stay around it", () => {
  const [typed] = typedSince(markedDoc("Ana |sub y *ya*"), markedDoc("Ana |subió y *ya*"));
  expect(typed && showMarks(withTyped(markedDoc("/Ana/ |sub y *ya*"), 0, typed))).toBe("/Ana/ |subió y *ya*");
});
