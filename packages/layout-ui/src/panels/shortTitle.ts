import { cutTo } from "@marlevo/core";

/** A chapter's title in the width of a small picture of its page: "Cap. 7". */
export function shortTitle(title: string): string {
  const text = title.replace(/\s+/g, " ").trim();
  const [, kind, number] = NUMBERED.exec(text) ?? [];
  if (kind && number) return `${shortKind(kind.toLowerCase())} ${number.toUpperCase()}`;
  return text.length > MAX_LETTERS ? `${cutTo(text, MAX_LETTERS - 1)}…` : text;
}

const MAX_LETTERS = 9;

/** The number ends where its word does: "Partición" is no part. */
const NUMBERED = /^(cap[ií]tulo|cap\.?|chapter|parte?|libro|book)\s*(\d+|[ivxlcdm]+)(?![\p{L}\p{N}_])/iu;

function shortKind(kind: string): string {
  if (kind.startsWith("part")) return "Parte";
  return kind.startsWith("c") ? "Cap." : "Libro";
}
