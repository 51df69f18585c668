import type { LayoutBundle, LayoutPage } from "@marlevo/core";
import { shareImage } from "../images/spreadImage";
import { newPage } from "./changePages";

/**
 * The pages in an order in which each picture over two pages lies open. Where a page more or less before it would put its
 * halves on the two sides of a leaf, the next page that only holds text comes before it.
 */
export function keepSpreads(bundle: LayoutBundle, pages: readonly LayoutPage[], now: Date): readonly LayoutPage[] {
  if (!bundle.document.facingPages) return pages;
  const kept = [...pages];
  for (let index = 0; index < kept.length; index += 2) {
    if (!shareImage(kept[index], kept[index + 1])) continue;
    const next = kept.findIndex(({ frames }, place) => place > index && frames.length === 0);
    const [page = newPage(bundle, now)] = next < 0 ? [] : kept.splice(next, 1);
    kept.splice(index, 0, page);
  }
  return kept;
}
