import { type LayoutBundle, type LayoutPage, newId } from "@marlevo/core";
import { newPage, withPages } from "./changePages";

/** Gives the book so many pages. Pages at its end that the author touched stay, even without text. */
export function reconcilePages(bundle: LayoutBundle, count: number, now = new Date()): LayoutBundle {
  const wanted = Math.max(0, Math.floor(count));
  const used = bundle.pages.findLastIndex((page, index) => index < wanted || isTouched(page, bundle)) + 1;
  const page = newPage(bundle, now); // the margins are worked out once, for a long book may get thousands
  const added = Array.from({ length: wanted - Math.min(wanted, used) }, () => ({ ...page, id: newId() }));
  if (added.length === 0 && used === bundle.pages.length) return bundle;
  return withPages(bundle, [...bundle.pages.slice(0, used), ...added], now);
}

function isTouched({ frames, guides, masterId }: LayoutPage, { masters }: LayoutBundle): boolean {
  return frames.length > 0 || guides.length > 0 || (masterId ?? null) !== (masters[0]?.id ?? null);
}
