export interface LayoutStyles {
  readonly paragraphStyles: readonly ParagraphStyle[];
  readonly characterStyles: readonly CharacterStyle[];
  readonly semanticMap: SemanticStyleMap;
  /** Whether title page, credits and dedication begin a page each. Layouts that don't say keep the pages they went to print with. */
  readonly separatesFrontMatter?: boolean;
}

/** What a piece of the book can be. */
export const BLOCK_TYPES = [
  "chapterTitle",
  "paragraph",
  "subtitle",
  "epigraph",
  "dialogue",
  "sceneBreak",
  "footnote",
] as const;
export type BlockType = (typeof BLOCK_TYPES)[number];

/** The paragraph style of everything that names none of its own. */
export type SemanticStyleMap = { readonly [Type in BlockType]?: string };

const PARAGRAPH_RANGES = {
  // points
  fontSize: [4, 200],
  lineHeight: [4, 300],
  // millimetres; a negative first line hangs
  firstLineIndent: [-100, 200],
  indentLeft: [0, 200],
  indentRight: [0, 200],
  // points
  spaceBefore: [0, 300],
  spaceAfter: [0, 300],
  // lines
  orphans: [1, 5],
  widows: [1, 5],
  dropCapLines: [0, 10],
  // thousandths of an em
  tracking: [-200, 1000],
  // degrees
  skew: [-45, 45],
  // percent of the font's own space
  wordSpacing: [50, 300],
  // letters
  hyphenMinWord: [3, 20],
  hyphenMinBefore: [1, 8],
  hyphenMinAfter: [1, 8],
  dropCapChars: [1, 4],
} as const;

export const PARAGRAPH_NUMBERS = Object.keys(PARAGRAPH_RANGES) as readonly (keyof typeof PARAGRAPH_RANGES)[];

/** The least and the most that each number of a style may be. Those of rules, in points, also hold for borders and shadings. */
export const RANGES = { ...PARAGRAPH_RANGES, ruleWeight: [0.25, 30], ruleOffset: [0, 60] } as const;

export const PARAGRAPH_FLAGS = [
  "bold",
  "italic",
  "hyphenate",
  "keepWithNext",
  "pageBreakBefore",
  "startOnRight",
  "pageBreakAfter",
  "noIndentAfterBreak",
  "underline",
  "strike",
  "ligatures",
  "balanceLines",
  "keepLinesTogether",
  "hyphenCaps",
  "dropCapBold",
] as const;

export const ALIGNS = ["left", "right", "center", "justify"] as const;

export const PARAGRAPH_CHOICES = {
  align: ALIGNS,
  kerning: ["auto", "none"],
  caseMode: ["normal", "upper", "lower", "smallCaps"],
  alignLast: ["auto", "left", "center", "right", "justify"],
  justifyMethod: ["word", "letter"],
} as const;

type ParagraphNumbers = { readonly [Key in keyof typeof PARAGRAPH_RANGES]?: number };
type ParagraphFlags = { readonly [Key in (typeof PARAGRAPH_FLAGS)[number]]?: boolean };
type ParagraphChoices = {
  readonly [Key in keyof typeof PARAGRAPH_CHOICES]?: (typeof PARAGRAPH_CHOICES)[Key][number];
};

/** What a style leaves out comes from the one it is based on. Colours are "#" and six hexadecimal digits. */
export interface ParagraphStyle extends ParagraphNumbers, ParagraphFlags, ParagraphChoices {
  readonly id: string;
  readonly name: string;
  readonly basedOn?: string | null;
  /** A list of families as CSS writes it. */
  readonly fontFamily?: string;
  readonly color?: string;
  readonly dropCapFamily?: string;
  readonly dropCapColor?: string;
  readonly ruleAbove?: ParagraphRule;
  readonly ruleBelow?: ParagraphRule;
  readonly border?: ParagraphBorder;
  readonly shading?: ParagraphShading;
}

/** Weight and distance to the text in points, like those of borders and shadings. */
export interface ParagraphRule {
  readonly weight: number;
  readonly color?: string;
  readonly offset?: number;
}

export interface ParagraphBorder {
  readonly weight: number;
  readonly color?: string;
  readonly padding?: number;
}

export interface ParagraphShading {
  readonly color: string;
  readonly padding?: number;
}

/** How some letters of a paragraph look. What it leaves out stays as in the paragraph. */
export interface CharacterStyle {
  readonly id: string;
  readonly name: string;
  readonly basedOn?: string | null;
  readonly fontFamily?: string;
  /** Points. */
  readonly fontSize?: number;
  /** Thousandths of an em. */
  readonly tracking?: number;
  readonly color?: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly underline?: boolean;
  readonly smallCaps?: boolean;
}
