import { keepIfSame } from "../record/isSame";
import { readItems } from "../record/readItems";
import { storedReader } from "../record/storedReader";
import { clean, type Loose, listOf } from "../record/storedValues";
import { distinctTexts } from "../text/distinctTexts";
import { foldText } from "../text/foldText";
import { BIBLE_TEMPLATES } from "./bibleTemplates";

/** The project's own kinds of fichas and what its lore menu shows. */
export interface LoreSettings {
  readonly custom: readonly CustomCategory[];
  /** Kinds and tools, the last one hidden at the end. Hiding deletes nothing. */
  readonly hidden: readonly string[];
  /** The author's order of the kinds. Kinds that it doesn't name follow. */
  readonly order?: readonly string[];
}

export interface CustomCategory {
  /** The `loreKind` of its fichas. */
  readonly id: string;
  /** In the plural, as the menu shows it. */
  readonly name: string;
  readonly singular: string;
  readonly fields: readonly string[];
}

/** What the lore menu holds besides fichas. */
export const LORE_TOOL_IDS = ["maps", "sketches", "trees", "networks", "timeline", "images"] as const;

export const LORE_CATEGORY_LIMITS = { maxCustom: 30, maxName: 40, maxFields: 30, maxField: 60 } as const;

/** Settings as the manifest holds them: absent, or written by hand or by another version. What fits is kept. */
export const normalizeLoreSettings = storedReader((stored): LoreSettings => {
  const names = new Set<string>();
  const custom = readItems(stored.custom, LORE_CATEGORY_LIMITS.maxCustom, new Set(), (entry, id) => {
    const category = cleanCategory(entry, id);
    const folded = foldText(category.name);
    if (!/^c-[a-z0-9]{4,16}$/.test(id) || category.name === "" || names.has(folded)) return null;
    names.add(folded);
    return category;
  });
  const kinds = [...BIBLE_TEMPLATES, ...custom].map(({ id }) => id);
  const order = knownIds(stored.order, kinds);
  const hidden = knownIds(stored.hidden, [...kinds, ...LORE_TOOL_IDS]);
  return { custom, hidden, ...(order.length > 0 && { order }) };
});

/** A change that changes nothing gives back the very same settings. */
export function changeLore(
  settings: LoreSettings | undefined,
  change: (current: LoreSettings) => LoreSettings,
): LoreSettings {
  const current = normalizeLoreSettings(settings);
  return keepIfSame(current, normalizeLoreSettings(change(current)));
}

export function cleanCategory(category: Loose<CustomCategory>, id: string): CustomCategory {
  const name = clean(category.name, LORE_CATEGORY_LIMITS.maxName);
  const singular = clean(category.singular, LORE_CATEGORY_LIMITS.maxName) || name;
  return { id, name, singular, fields: cleanFields(listOf(category.fields)) };
}

export function cleanFields(fields: readonly unknown[]): readonly string[] {
  const { maxField, maxFields } = LORE_CATEGORY_LIMITS;
  return distinctTexts(fields.map((field) => clean(field, maxField))).slice(0, maxFields);
}

/** A project with such settings stores none. */
export function isDefaultLore(settings?: LoreSettings): boolean {
  const { custom, hidden, order = [] } = normalizeLoreSettings(settings);
  return custom.length + hidden.length + order.length === 0;
}

export function customKindIds(settings?: LoreSettings): readonly string[] {
  return normalizeLoreSettings(settings).custom.map(({ id }) => id);
}

export function isHidden(settings: LoreSettings | undefined, id: string): boolean {
  return normalizeLoreSettings(settings).hidden.includes(id);
}

export function setLoreHidden(settings: LoreSettings | undefined, id: string, hidden: boolean): LoreSettings {
  return changeLore(settings, (current) => {
    const others = current.hidden.filter((other) => other !== id);
    return { ...current, hidden: hidden ? [...others, id] : others };
  });
}

function knownIds(stored: unknown, known: readonly string[]): readonly string[] {
  return [...new Set(listOf(stored))].flatMap((id) => known.find((each) => each === id) ?? []);
}
