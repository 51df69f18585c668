/** The families that a style names, the wanted one first, as their fonts call them. */
export function fontFamilies(list = ""): readonly string[] {
  return list
    .split(",")
    .map((name) => familyName(name.trim().replace(/^["']|["']$/g, "")).trim())
    .filter((name) => name !== "");
}

/** A name that can stand in such a list: with signs that only look like those that part and quote names there. */
export function familyName(name: string): string {
  return name
    .replace(/["\\\r\n]/g, "")
    .replaceAll("'", "’")
    .replaceAll(",", "‚");
}

/** Authors choose "Source Serif 4" from a list. Without quotes a style sheet would take the number for a mistake. */
export function fontFamilyCss(list: string): string {
  const names = fontFamilies(list);
  // Without one of these last, what isn't there is drawn in whatever the browser was told to use.
  const families = names.some(isGenericFamily) ? names : [...names, "serif"];
  return families.map((name) => (isGenericFamily(name) ? name : `"${name}"`)).join(", ");
}

export function isGenericFamily(name: string): boolean {
  return GENERIC.has(name);
}

const GENERIC: ReadonlySet<string> = new Set(["serif", "sans-serif", "monospace", "cursive", "fantasy", "system-ui"]);
