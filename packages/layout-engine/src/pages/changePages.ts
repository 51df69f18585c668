import { type LayoutBundle, type LayoutFrame, type LayoutPage, newId } from "@marlevo/core";
import { currentMargins } from "../format/currentMargins";
import { stamped } from "./stamped";

/** A page that comes back as it was gives back the very same bundle. */
export function changePage(
  bundle: LayoutBundle,
  index: number,
  now: Date,
  change: (page: LayoutPage) => LayoutPage,
): LayoutBundle {
  const page = bundle.pages[index];
  const changed = page && change(page);
  if (!changed || changed === page) return bundle;
  return { ...bundle, pages: bundle.pages.with(index, stamped(changed, now)) };
}

/** The book with other pages, or the same ones in another order. */
export function withPages(bundle: LayoutBundle, pages: readonly LayoutPage[], now: Date): LayoutBundle {
  const pageOrder = pages.map((page) => page.id);
  return { ...bundle, pages, document: { ...bundle.document, pageOrder, updatedAt: now.toISOString() } };
}

/** A page with the book's first master. */
export function newPage(bundle: LayoutBundle, now: Date, frames: readonly LayoutFrame[] = []): LayoutPage {
  return {
    id: newId(),
    rev: 1,
    updatedAt: now.toISOString(),
    margins: currentMargins(bundle),
    columns: { count: 1, gutter: 5 },
    masterId: bundle.masters[0]?.id ?? null,
    frames,
    guides: [],
  };
}
