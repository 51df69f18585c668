/*
 * Feeds normalizeLangSettings broken or excessive values and checks that each field is repaired
 * without spoiling the others.
 */
import { expect, test } from "vitest";
import { DEFAULT_LANG_SETTINGS, normalizeLangSettings } from "./langSettings";

test("what was stored badly falls back, field by field", () => {
  for (const raw of [null, "x", [], {}]) expect(normalizeLangSettings(raw)).toEqual(DEFAULT_LANG_SETTINGS);
  const settings = normalizeLangSettings({
    enabled: { adverb: true, gerund: "yes", foo: true },
    repeatWindow: 250,
    maxSentenceWords: Number.NaN,
    customPhrases: ["  de   repente ", "", "a".repeat(61), 7, "Ojalá", "ojala", "Ojalá"],
  });
  expect(settings).toEqual({
    enabled: { ...DEFAULT_LANG_SETTINGS.enabled, adverb: true },
    repeatWindow: 100,
    maxSentenceWords: 40,
    customPhrases: ["de repente", "Ojalá", "ojala"],
  });
  // Rounding comes before the limits: 3.6 becomes 4 and is raised to 5, while 5.5 becomes 6. A
  // numeric string is no number and gets the default 25.
  expect([3.6, 4.5, 5.5, "30"].map((repeatWindow) => normalizeLangSettings({ repeatWindow }).repeatWindow)).toEqual([
    5, 5, 6, 25,
  ]);
});

test("phrases are cut to 50 before repeats go", () => {
  // The first four phrases are all «frase 3», so the first 50 hold 47 different ones; removing
  // repeats first would leave 50.
  const phrases = Array.from({ length: 60 }, (_, i) => `frase ${Math.max(3, i)}`);
  expect(normalizeLangSettings({ customPhrases: phrases }).customPhrases).toHaveLength(47);
});
