import type { ContextMenuItem } from "@marlevo/core";
import type { MenuEntry, RightClick } from "../shell/shell";

const MAX_APP_ITEMS = 10;
const MAX_SUGGESTIONS = 5;
const SHOWN_OF_A_WORD = 40;

export const SEPARATOR: MenuEntry = { kind: "separator" };

/** What a right click tells about its place. */
export type ContextMenuParams = Pick<
  RightClick,
  "misspelledWord" | "dictionarySuggestions" | "selectionText" | "isEditable" | "editFlags"
>;

export interface ContextMenuActions {
  replaceMisspelling(suggestion: string): void;
  runApp(itemId: string): void;
}

export function shouldShowMenu({ isEditable, selectionText }: ContextMenuParams): boolean {
  return isEditable || selectionText.trim() !== "";
}

/** Spelling first, then what the interface offers for this place, then the usual commands. */
export function buildContextMenuTemplate(
  params: ContextMenuParams,
  appItems: readonly ContextMenuItem[],
  actions: ContextMenuActions,
): MenuEntry[] {
  const groups = [spellingEntries(params, actions), appEntries(appItems, actions), editEntries(params)];
  return groups.filter((group) => group.length > 0).flatMap((group, i) => (i === 0 ? group : [SEPARATOR, ...group]));
}

/** The page's items, without those that are no items. */
export function sanitizeItems(raw: unknown): ContextMenuItem[] {
  const items: unknown[] = Array.isArray(raw) ? raw : [];
  return items.flatMap(toItem).slice(0, MAX_APP_ITEMS);
}

function spellingEntries(params: ContextMenuParams, actions: ContextMenuActions): MenuEntry[] {
  const { isEditable, misspelledWord, dictionarySuggestions } = params;
  if (!isEditable || misspelledWord === "") return [];
  const suggestions = dictionarySuggestions
    .slice(0, MAX_SUGGESTIONS)
    .map((word) => action(word, () => actions.replaceMisspelling(word)));
  return [
    notice(`Ortografía: «${misspelledWord.slice(0, SHOWN_OF_A_WORD)}» no está en el diccionario`),
    ...(suggestions.length > 0 ? suggestions : [notice("Sin sugerencias")]),
  ];
}

function appEntries(items: readonly ContextMenuItem[], actions: ContextMenuActions): MenuEntry[] {
  return items.map(({ id, label, enabled }) => action(label, () => actions.runApp(id), enabled));
}

function editEntries({ isEditable, editFlags }: ContextMenuParams): MenuEntry[] {
  const copy: MenuEntry = { kind: "edit", command: "copy", label: "Copiar", enabled: editFlags.canCopy };
  if (!isEditable) return [copy];
  return [
    { kind: "edit", command: "cut", label: "Cortar", enabled: editFlags.canCut },
    copy,
    { kind: "edit", command: "paste", label: "Pegar", enabled: editFlags.canPaste },
    { kind: "edit", command: "selectAll", label: "Seleccionar todo", enabled: editFlags.canSelectAll },
  ];
}

function action(label: string, run: () => void, enabled = true): MenuEntry {
  return { kind: "action", label, enabled, run };
}

function notice(label: string): MenuEntry {
  return action(label, () => {}, false);
}

function toItem(raw: unknown): ContextMenuItem[] {
  if (typeof raw !== "object" || raw === null) return [];
  const { id, label, enabled } = raw as Record<string, unknown>;
  if (typeof id !== "string" || id === "" || id.length > 64) return [];
  if (typeof label !== "string" || label.trim() === "" || label.length > 120) return [];
  return [typeof enabled === "boolean" ? { id, label, enabled } : { id, label }];
}
