import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { createLayoutBundle } from "../format/createLayoutBundle";
import { newPage, withPages } from "./changePages";

const NOW = new Date(0);

/** A new book with so many pages. */
export function bookOf(pageCount: number): LayoutBundle {
  const book = createLayoutBundle({ id: "libro" }, NOW);
  const pages = Array.from({ length: pageCount }, () => newPage(book, NOW));
  return withPages(book, pages, NOW);
}

/** The book with frames of its own on one page. */
export function withFrames(book: LayoutBundle, pageIndex: number, frames: readonly LayoutFrame[]): LayoutBundle {
  return { ...book, pages: book.pages.map((page, index) => (index === pageIndex ? { ...page, frames } : page)) };
}

export function picture(id: string, x: number, y: number, width: number, height: number): LayoutFrame {
  return { id, kind: "image", x, y, width, height, imageAssetId: "faro" };
}
