/** A family that comes with the application, and what it is for. */
export interface BundledFont {
  readonly family: string;
  readonly group: "book" | "sans" | "display";
}

const BOOK = `Newsreader, EB Garamond, Cormorant Garamond, Crimson Pro, Libre Baskerville, Libre Caslon Text, Lora,
  Source Serif 4, Spectral, Merriweather, Playfair Display, Cardo, Alegreya, Vollkorn, Literata, IBM Plex Serif`;
const SANS = "Inter, Lato, Open Sans, Source Sans 3, Work Sans, Montserrat";
const DISPLAY = "Bebas Neue, Cinzel, Oswald, Anton, Abril Fatface, Metamorphous, Almendra";

/** Also those that the application itself is set in, here with a file for each face: they print as true type. */
export const BUNDLED_FONTS: readonly BundledFont[] = [
  ...listed(BOOK).map((family) => ({ family, group: "book" as const })),
  ...listed(SANS).map((family) => ({ family, group: "sans" as const })),
  ...listed(DISPLAY).map((family) => ({ family, group: "display" as const })),
];

/** Families that many authors have installed. */
export const FONT_SUGGESTIONS: readonly string[] = listed(
  `Minion Pro, Garamond, Georgia, Times New Roman, Palatino Linotype, Book Antiqua, Cambria, Constantia, Arial, Calibri,
  Verdana, serif, sans-serif`,
);

/** Finds a family however it is written in a style: in quotes or not, in capitals or not. */
export function findBundledFont(family: string): BundledFont | undefined {
  const name = family
    .trim()
    .replace(/^["']|["']$/g, "")
    .toLowerCase();
  return BUNDLED_FONTS.find((font) => font.family.toLowerCase() === name);
}

/**
 * Makes a family known to the window: its regular face for a list to choose from, or all that it has for a book.
 * Says whether anything new was loaded. A family that fails is drawn in the next one of its style, and can be asked for again.
 */
export function loadBundledFont(family: string, mode: "preview" | "full"): Promise<boolean> {
  const font = findBundledFont(family);
  const sheets = font ? sheetsOf(font).slice(0, mode === "preview" ? 1 : FACES.length) : [];
  if (sheets.every((sheet) => loaded.has(sheet))) return Promise.resolve(false);
  const key = sheets.join();
  const load = underWay.get(key) ?? loadSheets(sheets).finally(() => underWay.delete(key));
  underWay.set(key, load);
  return load;
}

const NEWSREADER = "./newsreader.css";
const SHEETS: Readonly<Record<string, () => Promise<unknown>>> = {
  ...import.meta.glob("../../../../node_modules/@fontsource/*/{400,700,400-italic,700-italic}.css"),
  [NEWSREADER]: () => import("./newsreader.css"),
};
const FACES = ["400", "700", "400-italic", "700-italic"];

const loaded = new Set<string>();
const underWay = new Map<string, Promise<boolean>>();

/** Those that the family has, the regular one first. */
function sheetsOf({ family }: BundledFont): readonly string[] {
  if (family === "Newsreader") return [NEWSREADER];
  const name = family.toLowerCase().replaceAll(" ", "-");
  return FACES.map((face) => `../../../../node_modules/@fontsource/${name}/${face}.css`).filter(
    (sheet) => sheet in SHEETS,
  );
}

async function loadSheets(sheets: readonly string[]): Promise<boolean> {
  try {
    await Promise.all(sheets.map((sheet) => SHEETS[sheet]?.()));
  } catch {
    return false;
  }
  for (const sheet of sheets) loaded.add(sheet);
  return true;
}

function listed(families: string): readonly string[] {
  return families.split(/,\s+/);
}
