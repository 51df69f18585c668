/*
 * Turns the words of a font's name into family, style, weight and slant. A file name is first
 * split into words, and those after the last word that is no style word form the style; weight and
 * slant are then looked up in that text. The table reader uses the same lookup for styles that
 * come from the font itself, so both ways give the same kind of result.
 */
import { lastPartOf } from "./assetName";

export interface FontInfo {
  readonly family: string;
  /** Empty for the regular style. */
  readonly style: string;
  readonly weight: number;
  readonly italic: boolean;
}

export function fontDisplayName({ family, style }: FontInfo): string {
  return style === "" ? family : `${family} ${style}`;
}

/** What a file's name tells of its font: "Lora-BoldItalic.ttf" is the family Lora in Bold Italic. */
export function fontInfoFromFilename(fileName: string): FontInfo {
  // «Inter_SemiBold.WOFF2» loses its ending, becomes «Inter Semi Bold», and is then joined again
  // to «Inter SemiBold», so that «Semi» is not taken for a part of the family.
  const name = lastPartOf(fileName)
    .replace(/\.(ttf|otf|woff2?)$/i, "")
    .replace(/_+/g, " ")
    .replace(/([a-z])(?=[A-Z])/g, "$1 ")
    .replaceAll("-", " ")
    .replace(/\b(semi|demi|extra|ultra)\s+(?=(bold|light)\b)/gi, "$1")
    .replace(/\s+/g, " ")
    .trim();
  const words = name.split(" ");
  const isStyle = (word: string) => STYLE_WORDS.has(word.toLowerCase());
  // For «Lora Bold Italic» the last word that is no style is at 0, so the length is 1. If all are
  // style words, the index is -1 and the maximum still leaves one word for the family.
  const familyLength = Math.max(1, words.findLastIndex((word) => !isStyle(word)) + 1);
  const style = words.slice(familyLength).join(" ");
  return {
    family: (words.slice(0, familyLength).join(" ") || "Tipografía").slice(0, 120),
    style: shownStyle(style),
    ...styleFromText(style),
  };
}

/**
 * The first matching pattern decides the weight; text without a known word gives 400 and upright.
 */
export function styleFromText(text: string): Pick<FontInfo, "weight" | "italic"> {
  return {
    weight: WEIGHT_WORDS.find(([words]) => words.test(text))?.[1] ?? 400,
    italic: /\b(italic|oblique|cursiva|it)\b/i.test(text),
  };
}

/** The regular style goes without saying. */
export function shownStyle(style: string): string {
  // Only when it is the entire text: «Regular Italic» is shown as it stands, cut at 60 characters.
  return /^(regular|normal|roman)$/i.test(style) ? "" : style.slice(0, 60);
}

/**
 * All in lower case, as words are lowered before they are looked up.
 */
const STYLE_WORDS: ReadonlySet<string> = new Set(
  (
    "regular normal roman italic oblique cursiva bold semibold demibold extrabold ultrabold black heavy medium light " +
    "extralight thin condensed narrow"
  ).split(" "),
);

// In this order: "semi bold" is no "bold".
const WEIGHT_WORDS: readonly (readonly [RegExp, number])[] = [
  [/\b(thin|hairline)\b/i, 100],
  [/\b(extra|ultra)[ -]?light\b/i, 200],
  [/\blight\b/i, 300],
  [/\b(semi|demi)[ -]?bold\b/i, 600],
  [/\b(extra|ultra)[ -]?bold\b/i, 800],
  [/\b(black|heavy)\b/i, 900],
  [/\bbold\b/i, 700],
  [/\bmedium\b/i, 500],
];
