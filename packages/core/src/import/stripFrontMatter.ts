import type { Warnings } from "./importWarnings";

/**
 * Takes out the data about the text that some programs write at its top between two lines "---".
 * A chapter may also begin with a scene break and have another further down, so whatever does not read as such data stays.
 */
export function stripFrontMatter(text: string, warnings: Warnings): string {
  const [all, inside = ""] = /^---\n(.*?\n)---[ \t]*(?:\n|$)/s.exec(text) ?? [];
  if (!all || !isMetadata(inside)) return text;
  warnings.add("frontMatter");
  return text.slice(all.length);
}

/** Lists and set-in lines belong to the name above them: by themselves they may be a dialogue. */
function isMetadata(text: string): boolean {
  const lines = text.split("\n").filter((line) => line.trim() !== "" && !line.startsWith("#"));
  return KEY.test(lines[0] ?? "") && lines.every((line) => KEY.test(line) || /^\s*- |^\s+\S/.test(line));
}

const KEY = /^[\p{Ll}_][\p{L}\p{N}_ -]{0,40}:(?:\s|$)/u;
