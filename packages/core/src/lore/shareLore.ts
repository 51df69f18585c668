import { LoreRuleError } from "../record/errors";
import { fieldsOf } from "../record/storedValues";
import { addCustomCategory, categoryProblem, newCategoryId } from "./customCategories";
import { changeLore, type LoreSettings, normalizeLoreSettings } from "./loreSettings";

/** The lore settings as a text that travels through the clipboard. It carries no fichas. */
export function exportLoreSettings(settings?: LoreSettings): string {
  const { custom, hidden, order } = normalizeLoreSettings(settings);
  return JSON.stringify({ tag: SHARE_TAG, version: 1, custom, hidden, order }, null, 2);
}

export interface LoreImportResult {
  /** The very same settings when the text brought nothing new. */
  readonly settings: LoreSettings;
  /** The names of the categories that came in, and of those whose name was taken. */
  readonly added: readonly string[];
  readonly skipped: readonly string[];
}

export function importLoreSettings(
  settings: LoreSettings | undefined,
  text: string,
  newIdFor: () => string = newCategoryId,
): LoreImportResult {
  const incoming = readShared(text);
  const newIds = new Map<string, string>(); // ids of two projects never meet
  let merged = normalizeLoreSettings(settings);
  for (const category of incoming.custom) {
    if (categoryProblem(merged, category.name)) continue;
    const id = newIdFor();
    merged = addCustomCategory(merged, category, id);
    newIds.set(category.id, id);
  }
  const idsHere = (ids: readonly string[]) => ids.flatMap((id) => (id.startsWith("c-") ? (newIds.get(id) ?? []) : id));
  const order = idsHere(incoming.order ?? []);
  const names = (isAdded: boolean) =>
    incoming.custom.filter(({ id }) => newIds.has(id) === isAdded).map(({ name }) => name);
  return {
    settings: changeLore(merged, (current) => ({
      ...current,
      hidden: [...current.hidden, ...idsHere(incoming.hidden)],
      order: order.length > 0 ? order : current.order,
    })),
    added: names(true),
    skipped: names(false),
  };
}

const SHARE_TAG = "tindra-categorias-lore";

function readShared(text: string): LoreSettings {
  const shared = parse(text);
  if (fieldsOf(shared).tag === SHARE_TAG) return normalizeLoreSettings(shared);
  throw new LoreRuleError("Ese texto no es de categorías del Lore. Copia el que da «Copiar mis categorías».");
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
