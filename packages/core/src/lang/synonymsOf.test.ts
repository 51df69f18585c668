import dictionary from "dictionary-es";
import { createHunspellFromStrings } from "hunspell-wasm";
import { expect, test } from "vitest";
import { canConjugate, conjugate, ENDINGS, type Tense } from "./conjugate";
import { gerundToImperfect } from "./gerundToImperfect";
import { pluralOf } from "./pluralOf";
import { SYNONYMS } from "./synonyms";
import { synonymsOf } from "./synonymsOf";

test.each([
  ["caminaba", "andaba, avanzaba"],
  ["Caminaba", "Andaba, Avanzaba"],
  ["caminó", "avanzó, marchó"], // «andó» is no word
  ["caminamos", "avanzamos, marchamos"],
  ["camino", "sendero, vereda"],
  ["sale", "parte"],
  ["caen", ""],
  ["cruzó", "atravesó, recorrió"],
  ["casas", "viviendas"],
  ["luces", "claridades, resplandores"],
  ["veces", "ocasiones, oportunidades"],
  ["pequeña", "diminuta, menuda"],
  ["rápidas", "veloces, ligeras"],
  ["quizá", "acaso, tal vez"],
  ["lugar", ""],
  ["vuelve", ""],
  ["paso", ""], // «un paso», not «yo paso»
  ["rata", ""], // not the feminine of «rato»
])("%s: %s", (word, synonyms) => expect(synonymsOf(word).join(", ")).toBe(synonyms));

test("whatever form of an entry an author writes, each synonym offered is a Spanish word", async () => {
  const decode = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
  const speller = await createHunspellFromStrings(decode(dictionary.aff), decode(dictionary.dic));
  const isSpanish = (text: string) => text.split(" ").every((word) => speller.testSpelling(word));
  const written = [...SYNONYMS.keys()].flatMap(formsOf).filter(isSpanish);
  expect(written.length).toBeGreaterThan(2000);
  expect(written.flatMap((word) => synonymsOf(word, 9)).filter((synonym) => !isSpanish(synonym))).toEqual([]);
  speller.dispose();
});

test("verbs that are irregular in a tense are left out there", () => {
  const offered: [string, Tense, number][] = [
    ["buscar", "preterite", 0],
    ["descender", "present", 2],
    ["entreabrir", "participle", 0],
    ["marcharse", "present", 2],
    ["oír", "imperfect", 0],
  ];
  expect(offered.filter((form) => canConjugate(...form))).toEqual([]);
  expect(canConjugate("buscar", "preterite", 2)).toBe(true);
});

test.each([
  ["Caminando", "mientras caminaba"],
  ["comiendo", "mientras comía"],
  ["leyendo", "mientras leía"],
  ["midiendo", "mientras medía"],
  ["incluyendo", null],
])("%s: %s", (gerund, imperfect) => expect(gerundToImperfect(gerund)).toBe(imperfect));

function formsOf(word: string): string[] {
  if (/[aei]r$/.test(word)) {
    const tenses = Object.keys(ENDINGS) as Tense[];
    return tenses.flatMap((tense) => [0, 1, 2, 3, 4, 5].map((person) => conjugate(word, tense, person)));
  }
  const feminine = word.replace(/o$/, "a");
  return [word, pluralOf(word), feminine, pluralOf(feminine)];
}
