/** The families that a style names, the wanted one first, as their fonts call them. */
export function fontFamilies(list = ""): readonly string[] {
  return list
    .split(",")
    .map((name) => name.replace(/["'\\]/g, "").trim())
    .filter((name) => name !== "");
}

/** Authors choose "Source Serif 4" from a list. Without quotes a style sheet would take the number for a mistake. */
export function fontFamilyCss(list: string): string {
  return fontFamilies(list)
    .map((name) => (GENERIC.has(name) ? name : `"${name}"`))
    .join(", ");
}

const GENERIC: ReadonlySet<string> = new Set(["serif", "sans-serif", "monospace", "cursive", "fantasy", "system-ui"]);
