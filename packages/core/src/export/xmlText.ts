/** Without the characters that no XML file may hold. Old texts have form feeds, and a damaged file halves of letters. */
export function withoutForbidden(text: string): string {
  return text.replace(FORBIDDEN, "");
}

export function escapeXml(text: string): string {
  return withoutForbidden(text)
    .replaceAll("&", "&amp;")
    .replaceAll("<", "&lt;")
    .replaceAll(">", "&gt;")
    .replaceAll('"', "&quot;");
}

const FORBIDDEN = /[\0-\x08\x0B\x0C\x0E-\x1F\uFFFE\uFFFF\p{Surrogate}]/gu;
