/*
 * Joins quoted names into a Spanish list and sums up those after the third.
 */
import { t } from "./t";

const MAX_NAMED = 3;

/** «Uno», «Dos», «Tres» y 4 más. */
export function listNames(names: readonly string[]): string {
  const listed = names.slice(0, MAX_NAMED).map((name) => `«${name}»`);
  // Seven names give three quoted ones and a rest of 4; exactly three give no rest.
  if (names.length > MAX_NAMED) listed.push(t("notice.moreNames", { count: names.length - MAX_NAMED }));
  return new Intl.ListFormat("es").format(listed);
}
