/** The kinds of fichas that every project has. A project adds kinds of its own in its lore settings. */
export const LORE_KINDS = [
  "character",
  "place",
  "creature",
  "faction",
  "object",
  "magic",
  "language",
  "religion",
  "event",
] as const;

export type LoreKind = (typeof LORE_KINDS)[number];

export function isLoreKind(value: unknown, extra: readonly string[] = []): value is string {
  return [...LORE_KINDS, ...extra].some((kind) => kind === value);
}
