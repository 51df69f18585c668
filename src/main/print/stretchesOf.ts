import { clamp, PAGES_SENT_AT_ONCE } from "@marlevo/core";
import { DOCUMENTS_AT_ONCE } from "../shell/shell";
import type { ReadPages } from "./sentPages";

/** Fewer pages would take longer to begin with than to print; more would take the memory of a book that has thousands. */
const PAGES_IN_A_STRETCH = { least: 50, most: 100 };

/** The engine prints a document with one processor, so those of a book in stretches are done in a fraction of the time. */
export function stretchesOf(lots: readonly ReadPages[]): readonly ReadPages[] {
  const { least, most } = PAGES_IN_A_STRETCH;
  const pages = clamp((lots.length * PAGES_SENT_AT_ONCE) / DOCUMENTS_AT_ONCE, least, most);
  const size = Math.ceil(pages / PAGES_SENT_AT_ONCE);
  return Array.from({ length: Math.ceil(lots.length / size) }, (_, index) =>
    joined(lots.slice(index * size, (index + 1) * size)),
  );
}

export function joined(lots: readonly ReadPages[]): ReadPages {
  return async () => (await Promise.all(lots.map((read) => read()))).join("");
}
