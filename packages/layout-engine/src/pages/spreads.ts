/** The pages that lie open together, by their index. */
export type Spread = readonly [left: number | null, right: number | null];

export function spreadsOf(pageCount: number, facingPages: boolean): readonly Spread[] {
  const pages = Array.from({ length: pageCount }, (_, index) => index);
  if (!facingPages) return pages.map((page) => [page, null]);
  const leftPages = pages.filter((page) => page % 2 === 1);
  const spreads = leftPages.map((left): Spread => [left, left + 1 < pageCount ? left + 1 : null]);
  return pageCount > 0 ? [[null, 0], ...spreads] : [];
}
