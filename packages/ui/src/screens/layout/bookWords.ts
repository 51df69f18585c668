import { type Binder, formatCount, totalWords } from "@marlevo/core";
import { t } from "../../i18n/t";

/** "12.345 palabras" */
export function bookWords(binder: Binder, bookId = ""): string {
  const { words } = totalWords(binder, bookId);
  return t("layoutScreen.words", { count: words, value: formatCount(words) });
}
