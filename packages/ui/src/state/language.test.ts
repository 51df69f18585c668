/*
 * Plays restarts of the window against a Map that stands in for localStorage. Both stores read the
 * storage when their module is evaluated, so restart() loads the modules afresh while the Map
 * keeps what was written before.
 */
import { DEFAULT_LANG_SETTINGS } from "@marlevo/core";
import { beforeEach, expect, test, vi } from "vitest";

const stored = new Map<string, string>();

beforeEach(() => {
  stored.clear();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
  });
  return () => vi.unstubAllGlobals();
});

/** What the window finds when it starts. */
async function restart() {
  // Without this the import would hand back the modules already loaded, and nothing would be read
  // from the storage again.
  vi.resetModules();
  const { useLanguage } = await import("./language");
  const { useLanguageNames, ignoreName } = await import("./languageNames");
  return { language: useLanguage.getState(), names: useLanguageNames.getState(), ignoreName };
}

test("settings and accepted names are there again after a restart", async () => {
  const { language, ignoreName } = await restart();
  language.setEnabled("adverb", true);
  language.setLimits({ repeatWindow: 250 });
  for (const word of ["Brisel", "Arano", "arano", "Brisel"]) ignoreName(word);
  // The set drops the second Brisel, and the sort goes by character codes, so capitals come before
  // arano.
  expect(stored.get("marlevo.nameIgnore")).toBe('["Arano","Brisel","arano"]');

  const later = await restart();
  expect(later.language.settings).toMatchObject({ enabled: { adverb: true, repeated: true }, repeatWindow: 100 });
  expect([...later.names.ignored]).toEqual(["Arano", "Brisel", "arano"]);
  later.language.reset();
  expect((await restart()).language.settings).toEqual(DEFAULT_LANG_SETTINGS);
});

test("what was stored badly stops nothing", async () => {
  // This one does not parse and is read as null; the next one parses but is no array, so no word
  // is taken from it.
  stored.set("marlevo.language", "{roto");
  stored.set("marlevo.nameIgnore", '{"a":1}');
  const { language, names } = await restart();
  expect(language.settings).toEqual(DEFAULT_LANG_SETTINGS);
  expect(names.ignored.size).toBe(0);
});
