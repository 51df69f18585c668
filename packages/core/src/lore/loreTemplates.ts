import { BIBLE_TEMPLATES, type BibleTemplate } from "./bibleTemplates";
import { type CustomCategory, changeLore, type LoreSettings, normalizeLoreSettings } from "./loreSettings";

/** A kind of ficha as menus and choosers list it, built in or the project's own. */
export type LoreTemplate =
  | (BibleTemplate & { readonly builtin: true })
  | (Omit<BibleTemplate, "id"> & { readonly id: string; readonly builtin: false; readonly plural: string });

/** In the order of the menu, with the hidden ones. */
export function loreTemplates(settings?: LoreSettings): readonly LoreTemplate[] {
  const { custom, order = [] } = normalizeLoreSettings(settings);
  const templates = [...BUILTIN, ...custom.map(templateOf)];
  const ordered = order.flatMap((id) => templates.filter((template) => template.id === id));
  return [...ordered, ...templates.filter(({ id }) => !order.includes(id))];
}

export function findLoreTemplate(settings: LoreSettings | undefined, id: string | undefined): LoreTemplate | null {
  return loreTemplates(settings).find((template) => template.id === id) ?? null;
}

/** The kind changes places with its neighbour. The whole order is kept, so no other kind moves. */
export function moveLoreCategory(settings: LoreSettings | undefined, id: string, direction: -1 | 1): LoreSettings {
  return changeLore(settings, (current) => {
    const order = loreTemplates(current).map((template) => template.id);
    const place = order.indexOf(id);
    const neighbour = order[place + direction];
    if (place < 0 || neighbour === undefined) return current;
    return { ...current, order: order.with(place, neighbour).with(place + direction, id) };
  });
}

function templateOf({ id, name, singular, fields }: CustomCategory): LoreTemplate {
  return { id, name: singular, category: singular, fields, builtin: false, plural: name };
}

const BUILTIN = BIBLE_TEMPLATES.map((template): LoreTemplate => ({ ...template, builtin: true }));
