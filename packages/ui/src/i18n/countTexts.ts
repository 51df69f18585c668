/*
 * Words the counts of a text in Spanish; the number goes to t twice, as count to choose the form
 * and as value to be shown.
 */
import { estimatePages, formatCount } from "@marlevo/core";
import { t } from "./t";

/** "1.240 palabras" */
export function wordsLabel(words: number): string {
  return t("status.words", { count: words, value: formatCount(words) });
}

/** "≈ 1,5 páginas", or nothing for a text without words. */
export function pagesLabel(words: number, wordsPerPage: number): string {
  const pages = estimatePages(words, wordsPerPage);
  // A string passes through t unchanged, so the decimal comma is set here: 1.5 becomes "1,5", with
  // the plural form.
  return pages === 0 ? "" : t("status.pages", { count: pages, value: String(pages).replace(".", ",") });
}
