/*
 * Adds, changes and removes a project's own lore categories, and finds or clears the kinds that
 * fichas carry. Settings and binder are not changed in place: each operation returns the value to
 * use from then on. Adding and renaming pass through the same name rules, which a form can also
 * ask for beforehand to get the message instead of an error. Removing a category leaves the binder
 * alone, so clearing the kind from its fichas is a separate call.
 */
import type { Binder } from "../binder/binderNode";
import { touch } from "../record/entityMeta";
import { LoreRuleError } from "../record/errors";
import { newId } from "../record/id";
import { changeById, removeById } from "../record/itemList";
import { given } from "../record/storedValues";
import { cleanLine } from "../text/cleanLine";
import { foldText } from "../text/foldText";
import { BIBLE_TEMPLATES, type LoreKind } from "./bibleTemplates";
import { countFichas } from "./fichas";
import {
  type CustomCategory,
  changeLore,
  cleanCategory,
  LORE_CATEGORY_LIMITS,
  type LoreSettings,
  normalizeLoreSettings,
} from "./loreSettings";

/** A category as the author types it. */
export type CategoryInput = Pick<CustomCategory, "name"> & Partial<Pick<CustomCategory, "singular" | "fields">>;

/** Why a category can't have that name, in words for the author. `exceptId` is the category that is being renamed. */
export function categoryProblem(settings: LoreSettings | undefined, name: string, exceptId?: string): string | null {
  const { maxName, maxCustom } = LORE_CATEGORY_LIMITS;
  const { custom } = normalizeLoreSettings(settings);
  const wanted = foldText(cleanLine(name, maxName));
  if (wanted === "") return "Escribe un nombre para la categoría.";
  // A built-in name is taken both as it is and with an "s", so "Personaje" and "Personajes" are
  // refused. The category being renamed is left out, or it could not keep its own name.
  const taken = [
    ...BIBLE_TEMPLATES.flatMap((template) => [template.name, `${template.name}s`]),
    ...removeById(custom, exceptId ?? "").flatMap((category) => [category.name, category.singular]),
  ];
  if (taken.some((other) => foldText(other) === wanted)) return "Ya existe una categoría con ese nombre.";
  // The limit only holds for a new category; with the list full, the existing ones can still be
  // renamed.
  if (!exceptId && custom.length >= maxCustom) return `No caben más categorías propias (hasta ${maxCustom}).`;
  return null;
}

export function addCustomCategory(
  settings: LoreSettings | undefined,
  input: CategoryInput,
  id = newCategoryId(),
): LoreSettings {
  // The name is checked against the same settings that receive the category. A refused name throws
  // `LoreRuleError` before a new list is made.
  return changeLore(settings, (current) => {
    refuseBadName(current, input.name);
    return { ...current, custom: [...current.custom, cleanCategory(input, id)] };
  });
}

/** Fichas that are already written keep their text. */
export function updateCustomCategory(
  settings: LoreSettings | undefined,
  id: string,
  patch: Partial<CategoryInput>,
): LoreSettings {
  return changeLore(settings, (current) => {
    const custom = changeById(current.custom, id, (category) => {
      // Only a patch that brings a name is checked, so a change of fields alone can't fail on the
      // name.
      if (patch.name !== undefined) refuseBadName(current, patch.name, id);
      return cleanCategory({ ...category, ...given(patch) }, id);
    });
    return { ...current, custom };
  });
}

/** Its fichas stay; `clearLoreKind` makes them fichas without a kind. */
export function removeCustomCategory(settings: LoreSettings | undefined, id: string): LoreSettings {
  return changeLore(settings, (current) => ({ ...current, custom: removeById(current.custom, id) }));
}

export function clearLoreKind(binder: Binder, kind: string, now = new Date()): Binder {
  // When no node has the kind, the same binder comes back, so a caller can tell by identity that
  // nothing changed. Otherwise only the nodes with that kind are replaced and touched; the rest
  // stay the same objects.
  if (!binder.some((node) => node.loreKind === kind)) return binder;
  return binder.map((node) => (node.loreKind === kind ? touch({ ...node, loreKind: undefined }, now) : node));
}

/**
 * Goes through the built-in templates in their order, so a project's own kinds are never among the
 * results.
 */
export function unusedBuiltinKinds(binder: Binder): readonly LoreKind[] {
  return BIBLE_TEMPLATES.map(({ id }) => id).filter((kind) => countFichas(binder, kind) === 0);
}

/** The end of a record's id is chance enough to tell categories of two projects apart. */
export function newCategoryId(): string {
  // No built-in kind begins with "c-", so a new ID can't be mistaken for one when templates are
  // looked up.
  return `c-${newId().slice(-10).toLowerCase()}`;
}

function refuseBadName(settings: LoreSettings, name: string, exceptId?: string): void {
  const problem = categoryProblem(settings, name, exceptId);
  if (problem) throw new LoreRuleError(problem);
}
