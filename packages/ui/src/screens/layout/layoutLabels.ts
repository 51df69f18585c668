import type { LayoutLabels } from "@marlevo/layout-ui";
import { layoutScreen } from "../../i18n/es/layoutScreen";
import { t } from "../../i18n/t";

/** What the workspace says. Most of its texts go by the same name there. */
export const layoutLabels: LayoutLabels = {
  ...layoutScreen,
  empty: layoutScreen.noText,
  hint: layoutScreen.canvasHint,
  loading: layoutScreen.loadingText,
  masterEditing: (name) => t("layoutScreen.masterEditing", { name }),
  overlapWarn: (count) => t("layoutScreen.overlapWarn", { count }),
  goToPage: (page) => t("layoutScreen.goToPage", { page: pageNumber(page) }),
  pages: (count) => t("layoutScreen.pagesCount", { count }),
  pageOf: (total) => t("layoutScreen.pageOf", { total: pageNumber(total) }),
  spread: (left, right) =>
    right === undefined
      ? t("layoutScreen.spreadOne", { page: pageNumber(left) })
      : t("layoutScreen.spreadBoth", { left: pageNumber(left), right: pageNumber(right) }),
  styles: {
    ...layoutScreen.styles,
    confirmDelete: (name) => t("layoutScreen.styles.confirmDelete", { name }),
    usedIn: (where) => t("layoutScreen.styles.usedIn", { where }),
    inUseWhere: (count) => t("layoutScreen.styles.inUseWhere", { count }),
  },
  pdf: {
    ...layoutScreen.pdf,
    page: (n) => t("layoutScreen.pdf.page", { n: pageNumber(n) }),
    chapter: (from, to) =>
      t("layoutScreen.pdf.chapter", { from: pageNumber(from), to: pageNumber(to), count: to - from + 1 }),
    book: (count) => t("layoutScreen.pdf.book", { count }),
    pages: (count) => t("layoutScreen.pdf.pages", { count }),
    cutOff: (pages) => t("layoutScreen.pdf.cutOff", { count: pages.length, pages: pages.join(", ") }),
    untitled: (chapters) => `${missingTitles(chapters)} ${t("layoutScreen.pdf.untitledHint")}`,
    fontsMissing: (names) => t("layoutScreen.pdf.fontsMissing", { count: names.length, names: names.join(", ") }),
    boldMissing: (fonts) => t("layoutScreen.pdf.boldMissing", { count: fonts.length, names: fonts.join(", ") }),
    progress: ({ printed, pages }) => t("layoutScreen.pdf.progress", { printed, count: pages }),
    done: ({ pages, path }) => t("layoutScreen.pdf.done", { count: pages, path }),
  },
};

export function missingTitles(chapters: readonly string[]): string {
  const names = chapters.length > SHOWN_TITLES ? [...chapters.slice(0, SHOWN_TITLES), "…"] : chapters;
  const sentence = t("layoutScreen.untitled", { count: chapters.length, names: names.join(", ") });
  return sentence.replace(/…\.$/, "…"); // three points end a sentence, too
}

const SHOWN_TITLES = 5;

/** As it stands on the page, where no point parts its thousands. */
function pageNumber(page: number): string {
  return String(page);
}
