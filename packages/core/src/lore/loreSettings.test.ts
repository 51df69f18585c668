/*
 * Follows the lore settings from stored data to the menu and on to another project. Most tests
 * start from the shared `settings`, which is already in normal form, so a call that changes
 * nothing can be held to giving back that very object with toBe. The last test turns to the
 * binder, whose nodes name a category by its id.
 */
import { expect, test } from "vitest";
import { binderFrom, withFields } from "../binder/outlineText.fixture";
import {
  addCustomCategory,
  categoryProblem,
  clearLoreKind,
  removeCustomCategory,
  unusedBuiltinKinds,
  updateCustomCategory,
} from "./customCategories";
import { isDefaultLore, type LoreSettings, normalizeLoreSettings, setLoreHidden } from "./loreSettings";
import { findLoreTemplate, loreTemplates, moveLoreCategory } from "./loreTemplates";
import { exportLoreSettings, importLoreSettings } from "./shareLore";

const gods = { id: "c-dios", name: "Dioses", singular: "dios", fields: ["Poder"] };
const ships = { id: "c-nave", name: "Naves", singular: "Naves", fields: [] };
const settings: LoreSettings = { custom: [gods, ships], hidden: ["maps", "c-nave"], order: ["place", "c-dios"] };

test("stored settings keep what fits", () => {
  // Of the seven entries two survive. `c-Dios` has a capital, `c-abc` has three characters after
  // the dash where four are needed, `c-nada` has a blank name, and "dióses" folds to the name that
  // "Dioses" has taken. `c-otro` then drops out of `hidden` because its category is gone, and
  // `maps` out of `order` because it is a tool and not a kind.
  const stored = {
    custom: [
      { id: "c-dios", name: " Dioses\n", singular: "dios", fields: ["Poder", " PÓDER ", "", 7] },
      { id: "c-Dios", name: "Reyes" },
      { id: "c-abc", name: "Reyes" },
      { id: "c-nada", name: " " },
      { id: "c-otro", name: "dióses" },
      { id: "c-nave", name: "Naves", singular: " ", fields: "Casco" },
      "Naves",
    ],
    hidden: ["maps", "c-otro", "c-nave", "maps", 3],
    order: ["place", "maps", "c-dios", "place"],
  };
  expect(normalizeLoreSettings(stored)).toEqual(settings);
  // Without this, changeLore could not give back the caller's own object.
  expect(normalizeLoreSettings(settings)).toBe(settings);
  for (const nothing of [undefined, null, 7, [settings], {}, { custom: {}, order: [] }]) {
    expect(normalizeLoreSettings(nothing)).toEqual({ custom: [], hidden: [] });
  }
  // All 35 are valid and differently named, so only the limit cuts them to 30.
  const many = Array.from({ length: 35 }, (_, i) => ({ id: `c-${1000 + i}`, name: `Clase ${i}` }));
  expect(normalizeLoreSettings({ custom: many }).custom).toHaveLength(30);
});

// A singular counts as taken too: "Dios" collides with that of Dioses in `settings`.
test.each([
  ["  ", "Escribe un nombre para la categoría."],
  ["personajes", "Ya existe una categoría con ese nombre."],
  ["LUGAR", "Ya existe una categoría con ese nombre."],
  ["Lugares", null],
  ["Dios", "Ya existe una categoría con ese nombre."],
])("a category named %j: %s", (name, problem) => {
  expect(categoryProblem(settings, name)).toBe(problem);
  if (problem) expect(() => addCustomCategory(settings, { name })).toThrow(problem);
});

test("a name too long to be kept whole is refused when the rest of it is taken", () => {
  // It has 39 characters and a name is cut at 40, so the longer one keeps these 39 and a space,
  // which must not make it a different name.
  const longest = "Cartas que nadie se atrevió a enviarles";
  const lore = addCustomCategory(undefined, { name: longest });
  expect(() => addCustomCategory(lore, { name: `${longest} nunca` })).toThrow("Ya existe");
});

test("there is room for thirty categories, and each can still be renamed", () => {
  const names = Array.from({ length: 30 }, (_, i) => `Clase ${i}`);
  const full = names.reduce<LoreSettings>((lore, name) => addCustomCategory(lore, { name }), {
    custom: [],
    hidden: [],
  });
  expect(categoryProblem(full, "Reyes")).toBe("No caben más categorías propias (hasta 30).");
  // The new name folds to the category's own old one and the list is full, yet neither may stop a
  // rename.
  const renamed = updateCustomCategory(full, String(full.custom[3]?.id), { name: "CLASE 3" });
  expect(renamed.custom[3]).toEqual({ ...full.custom[3], name: "CLASE 3" });
});

test("a change keeps the rest, and one that changes nothing gives back the same settings", () => {
  const changed = updateCustomCategory(settings, "c-dios", { name: "Deidades", singular: " " });
  expect(changed).toEqual({ ...settings, custom: [{ ...gods, name: "Deidades", singular: "Deidades" }, ships] });
  expect(changed.custom[1]).toBe(ships);
  expect(removeCustomCategory({ ...settings, order: ["c-nave"] }, "c-nave")).toEqual({
    custom: [gods],
    hidden: ["maps"],
  });
  // Hiding what is already hidden moves it to the end.
  expect(setLoreHidden(settings, "maps", true).hidden).toEqual(["c-nave", "maps"]);
  expect(setLoreHidden(settings, "maps", false).hidden).toEqual(["c-nave"]);
  // `place` is first in the order, so it has no neighbour before it. An unknown id has index -1,
  // and -1 + 1 would find the first kind if moveLoreCategory did not check for that. The import
  // skips Dioses as taken, finds `maps` hidden already and, bringing no order, leaves the current
  // one.
  for (const same of [
    updateCustomCategory(settings, "c-none", { name: " " }),
    updateCustomCategory(settings, "c-dios", { name: "Dioses" }),
    setLoreHidden(settings, "nothing", true),
    moveLoreCategory(settings, "place", -1),
    moveLoreCategory(settings, "nothing", 1),
    importLoreSettings(settings, exportLoreSettings({ custom: [gods], hidden: ["maps"] })).settings,
  ]) {
    expect(same).toBe(settings);
  }
});

test("the menu follows the author's order, with the other kinds after it", () => {
  const ids = (lore?: LoreSettings) =>
    loreTemplates(lore)
      .map(({ id }) => id)
      .join(" ");
  expect(ids()).toBe("character place creature faction object magic language religion event");
  // `c-nave` is hidden and still listed, last because the order doesn't name it.
  expect(ids(settings)).toBe("place c-dios character creature faction object magic language religion event c-nave");
  expect(moveLoreCategory(undefined, "character", 1).order?.slice(0, 3)).toEqual(["place", "character", "creature"]);
  expect(findLoreTemplate(settings, "c-dios")).toEqual({
    id: "c-dios",
    name: "dios",
    category: "dios",
    fields: ["Poder"],
    builtin: false,
    plural: "Dioses",
  });
});

test("categories travel to another project under new ids, and those whose name is taken stay behind", () => {
  const text = exportLoreSettings(settings);
  const there = addCustomCategory(setLoreHidden(undefined, "event", true), { name: "naves" }, "c-0000");
  // Naves is taken by "naves", so its old id has no counterpart here and vanishes from `hidden`,
  // while `c-dios` becomes `c-1111` in the order.
  expect(importLoreSettings(there, text, () => "c-1111")).toEqual({
    settings: {
      custom: [...there.custom, { ...gods, id: "c-1111" }],
      hidden: ["event", "maps"],
      order: ["place", "c-1111"],
    },
    added: ["Dioses"],
    skipped: ["Naves"],
  });
  for (const foreign of ["", "{}", "[]", '{"tag":"otra"}', "null"]) {
    expect(() => importLoreSettings(there, foreign)).toThrow("Ese texto no es de categorías del Lore.");
  }
  expect(isDefaultLore(importLoreSettings(undefined, '{"tag":"tindra-categorias-lore"}').settings)).toBe(true);
});

test("the fichas of a removed category lose their kind, also in the trash", () => {
  const binder = withFields(binderFrom("a b"), "a", { loreKind: "c-dios", deletedAt: "2026-01-01" });
  const cleared = clearLoreKind(binder, "c-dios");
  const [before, after] = [binder, cleared].map((nodes) => nodes.find(({ id }) => id === "a"));
  expect(after).toMatchObject({ loreKind: undefined, rev: Number(before?.rev) + 1 });
  // Only the changed node is a new object.
  expect(cleared.filter((node, i) => node !== binder[i])).toEqual([after]);
  expect(clearLoreKind(binder, "place")).toBe(binder);
  expect(unusedBuiltinKinds(binder)).toHaveLength(9);
});
