/** Single spaces stay as they are: to replace each of them by another would take twenty times as long. */
export function onOneLine(text: string): string {
  return text.replace(/\s\s+|[^\S ]/g, " ");
}

/** What an author types into a one-line field: single spaces, none at the ends, and no longer than it may be. */
export function cleanLine(text: string, maxLength = Number.POSITIVE_INFINITY): string {
  return cutTo(onOneLine(text).trim(), maxLength).trimEnd();
}

/** A cut never halves a character that takes two places. */
export function cutTo(text: string, maxLength: number): string {
  return text.slice(0, maxLength).replace(/\p{Surrogate}$/u, "");
}
