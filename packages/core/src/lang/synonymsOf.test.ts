/*
 * Tests the synonyms at three depths. Marked sentences go through synonymsOf, which weighs the
 * word's surroundings: the first table expects offers, the second none. Then the whole table
 * behind it is spelled out, form by form, against a Hunspell dictionary, with no sentence around
 * the words. The last tests turn to the verb forms themselves, with the irregular ones that
 * canConjugate must refuse and the imperfects that gerundToImperfect builds.
 */
import dictionary from "dictionary-es";
import { createHunspellFromStrings } from "hunspell-wasm";
import { expect, test } from "vitest";
import { canConjugate, conjugate, ENDINGS, type Tense } from "./conjugate";
import { gerundToImperfect } from "./gerundToImperfect";
import { pluralOf } from "./pluralOf";
import { readingsOf } from "./readingsOf";
import { SYNONYMS } from "./synonyms";
import { synonymsOf } from "./synonymsOf";

// The word stands between [ and ].
test.each([
  ["La avispa [caminaba] por el cuello.", "avanzaba, andaba"],
  ["[Miró] los números.", "Observó"],
  ["Ya la han [encontrado].", "hallado"],
  ["Mi madre [intentó] quitársela.", "trató de"],
  ["Se [acercaron] a la pantalla.", "aproximaron"],
  ["Cuatro sillas [distintas].", "diferentes"],
  ["En esos [sitios].", "lugares"],
  ["Las canciones más [hermosas].", "bellas"],
  ["Respondió [enseguida].", "de inmediato, al instante"],
  ["¡[ENSEGUIDA]!", "DE INMEDIATO, AL INSTANTE"],
  ["Una sala [llena] de gente.", "repleta"],
])("%s: %s", (marked, synonyms) => expect(offeredFor(marked)).toBe(synonyms));

// Each of these once became a sentence that no editor would let pass.
test.each([
  "De [pronto] gritó.",
  "Como si [fuera] a llover.",
  "Un [poco] más.",
  "Se lo [llevó] a la boca.",
  "Era una [casa] vieja.",
  "Por la [tarde].",
  "[Volvía] a mirarlo.",
  "Se [levantó] y salió.",
  "La miró y le [cruzó] la cara.",
  "La [miró] a los ojos.",
  "Hizo [uso] de su derecho.",
  "No [esperaba] verte.",
  "Lo tenía [entendido] así.",
  "Subió muy [despacio].",
  "Hablaba rápida y [claramente].",
  "El ruido de siempre, y otro [sonido].",
  "—Ya lo he [encontrado] —dijo.",
  "La mano [llena] de barro.",
  "So [pena] de muerte.",
  "Una semana sin [pelear].",
  "Les hizo [creer] que era de día.",
  "Cuando [volvió] de su desmayo.",
  "Sin un [quizá].",
  "Ella [esperaba] un hijo.",
])("%s: nothing fits", (marked) => expect(offeredFor(marked)).toBe(""));

test("whatever form of an entry an author writes, each synonym offered is a Spanish word", async () => {
  const decode = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
  const speller = await createHunspellFromStrings(decode(dictionary.aff), decode(dictionary.dic));
  // The speller is asked word by word, so «con lentitud» passes when both its words do.
  const isSpanish = (text: string) => text.split(" ").every((word) => speller.testSpelling(word));
  // formsOf adds endings blindly, so what is no Spanish word is dropped before its synonyms are
  // looked up.
  const written = [...SYNONYMS.keys()].flatMap(formsOf).filter(isSpanish);
  // Without this, a dictionary that refused everything would leave nothing to check, and the test
  // would pass.
  expect(written.length).toBeGreaterThan(1000);
  const synonyms = written.flatMap(readingsOf).flatMap((reading) => reading.synonyms.map(({ text }) => text));
  // Comparing with an empty list makes a failure name the misspelt synonyms.
  expect(synonyms.filter((synonym) => !isSpanish(synonym))).toEqual([]);
  // Must come last: the filter above still asks the speller.
  speller.dispose();
});

test("verbs that are irregular in a tense are left out there", () => {
  // The number is the person, from 0, «yo», to 5, «ellos». Regular endings would give «buscé» for
  // «busqué» and «descende» for «desciende».
  const offered: [string, Tense, number][] = [
    ["buscar", "preterite", 0],
    ["descender", "present", 2],
    ["entreabrir", "participle", 0],
    ["marcharse", "present", 2],
    ["oír", "imperfect", 0],
  ];
  expect(offered.filter((form) => canConjugate(...form))).toEqual([]);
  // The bar holds for a person, not for the whole tense: «buscó» is regular.
  expect(canConjugate("buscar", "preterite", 2)).toBe(true);
});

// The ending alone doesn't decide: «leyendo» has an answer, «incluyendo» has none. A capital is
// not carried over.
test.each([
  ["Caminando", "mientras caminaba"],
  ["comiendo", "mientras comía"],
  ["leyendo", "mientras leía"],
  ["midiendo", "mientras medía"],
  ["incluyendo", null],
])("%s: %s", (gerund, imperfect) => expect(gerundToImperfect(gerund)).toBe(imperfect));

/**
 * The offers in one string, best first, at most two by the default of synonymsOf; an empty string
 * when nothing fits.
 */
function offeredFor(marked: string): string {
  const [from, to] = [marked.indexOf("["), marked.indexOf("]") - 1];
  return synonymsOf(marked.replace(/[[\]]/g, ""), from, to).join(", ");
}

function formsOf(word: string): string[] {
  // Infinitives in «-se», such as «quedarse», don't match and are treated below like nouns.
  if (/[aei]r$/.test(word)) {
    const tenses = Object.keys(ENDINGS) as Tense[];
    return tenses.flatMap((tense) => [0, 1, 2, 3, 4, 5].map((person) => conjugate(word, tense, person)));
  }
  // A word that doesn't end in «o» stays as it is, so its two forms come out twice, which does no
  // harm here.
  const feminine = word.replace(/o$/, "a");
  return [word, pluralOf(word), feminine, pluralOf(feminine)];
}
