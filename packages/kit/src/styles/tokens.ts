/** The looks of the interface, in the order in which the author is offered them. */
export const THEME_NAMES = ["paper", "porcelain", "dark"] as const;

/**
 * Follows the list above, so a name added there also demands an entry in themeTokens before the
 * types agree. The rules in tokensCss are written out one by one and do not follow by themselves:
 * a new theme needs its own line there.
 */
export type ThemeName = (typeof THEME_NAMES)[number];

/**
 * Taken from the keys of tokens, without the mlv prefix that the page sees. A theme can therefore
 * only change a token that exists in the paper theme, and a misspelt name in themeTokens is a type
 * error.
 */
export type TokenName = keyof typeof tokens;

/** Every token with its value in the paper theme. On the page `paper` is `var(--mlv-paper)`. */
export const tokens = {
  paper: "#f7f5f0",
  panel: "#efede6",
  line: "#e2ded5",
  "line-soft": "#edeae2",
  "line-strong": "#cfcabd",
  text: "#24241f",
  "text-soft": "#4a4842",
  "text-muted": "#6a675f",
  accent: "#3d5a5e",
  "on-accent": "#ffffff",
  surface: "#ffffff",
  selected: "#e3e0d6",
  spelling: "#b3402f",
  "spelling-ink": "#8e2f21",
  "spelling-bg": "rgb(179 64 47 / 10%)",
  repeated: "#b77a1f",
  "repeated-ink": "#7a4f0e",
  "repeated-bg": "rgb(183 122 31 / 18%)",
  "mark-yellow": "rgb(242 201 76 / 45%)",
  "mark-yellow-ink": "#9a7410",
  "mark-green": "rgb(120 180 120 / 35%)",
  "mark-green-ink": "#3f7a45",
  "mark-blue": "rgb(110 160 210 / 35%)",
  "mark-blue-ink": "#2f6694",
  "mark-pink": "rgb(220 120 150 / 35%)",
  "mark-pink-ink": "#a8466a",
  "book-clay": "#b5651d",
  "book-violet": "#7b5ea7",
  "book-teal": "#2f7f79",
  "book-slate": "#4f6d8f",
  "book-ochre": "#a8892a",
  "book-olive": "#6b7f3a",
  hover: "rgb(36 36 31 / 4%)",
  backdrop: "rgb(36 36 31 / 40%)",

  "page-sheet": "#fffffe",
  "page-ink": "#1c1c19",
  "page-accent": "#3d5a5e",
  "page-guide": "#2f6694",
  "sketch-river": "#6fa3c0",
  "sketch-road": "#8b6b4a",
  "sketch-border": "#7a3b3b",
  "sketch-ink": "#3b3326",
  "sketch-paper": "#f6f1e1",
  "sketch-mark-line": "#6b5d44",
  "sketch-glyph": "#4a3f2c",

  "font-ui": '"Inter Variable", "Inter", system-ui, sans-serif',
  "font-text": '"Newsreader Variable", "Newsreader", Georgia, serif',

  touch: "40px",
  "space-2": "2px",
  "space-3": "3px",
  "space-4": "4px",
  "space-6": "6px",
  "space-8": "8px",
  "space-10": "10px",
  "space-12": "12px",
  "space-14": "14px",
  "space-16": "16px",
  "space-18": "18px",
  "space-20": "20px",
  "space-24": "24px",
  "space-28": "28px",
  "space-40": "40px",
  "space-48": "48px",
  "space-72": "72px",
  "radius-xs": "3px",
  "radius-sm": "4px",
  "radius-md": "6px",
  radius: "8px",
  "radius-lg": "10px",
  "radius-xl": "12px",
  "radius-card": "14px",
  "radius-pill": "999px",
  "shadow-raised": "0 1px 2px rgb(36 36 31 / 8%)",
  "shadow-modal": "0 12px 40px rgb(36 36 31 / 25%)",
  "z-popover": "5",
  "z-modal": "100",
} as const;

/** What the other themes change. */
export const themeTokens: Readonly<Record<Exclude<ThemeName, "paper">, Readonly<Partial<Record<TokenName, string>>>>> =
  {
    porcelain: {
      paper: "#fdfbf6",
      panel: "#f6f2e9",
      line: "#e8e2d5",
      "line-soft": "#f1ecdf",
      "line-strong": "#d6cebb",
      text: "#2a2823",
      "text-soft": "#4d4a43",
      "text-muted": "#6b675d",
      surface: "#ffffff",
      selected: "#ece6d7",
    },
    dark: {
      paper: "#1b1c1a",
      panel: "#232522",
      line: "#34362f",
      "line-soft": "#2b2d28",
      "line-strong": "#4a4c44",
      text: "#e8e5dc",
      "text-soft": "#c9c5b9",
      "text-muted": "#9d998d",
      accent: "#8fb4b9",
      "on-accent": "#10201f",
      surface: "#2a2c28",
      selected: "#34372f",
      spelling: "#e0705c",
      "spelling-ink": "#f0a090",
      "spelling-bg": "rgb(224 112 92 / 16%)",
      repeated: "#d9a441",
      "repeated-ink": "#f0c878",
      "repeated-bg": "rgb(217 164 65 / 20%)",
      "mark-yellow": "rgb(242 201 76 / 32%)",
      "mark-yellow-ink": "#e6c15a",
      "mark-green": "rgb(120 180 120 / 30%)",
      "mark-green-ink": "#7fc88a",
      "mark-blue": "rgb(110 160 210 / 30%)",
      "mark-blue-ink": "#7fb2e0",
      "mark-pink": "rgb(220 120 150 / 30%)",
      "mark-pink-ink": "#e58aa8",
      "book-clay": "#d98c4a",
      "book-violet": "#a58bd0",
      "book-teal": "#5bb5ad",
      "book-slate": "#86a6cc",
      "book-ochre": "#d4b24a",
      "book-olive": "#9bb35c",
      hover: "rgb(232 229 220 / 6%)",
      backdrop: "rgb(0 0 0 / 55%)",
    },
  };

/** The text of tokens.css. */
export function tokensCss(): string {
  // The first rule holds every token, and the theme rules only what they change, so touch remains
  // 40px in the dark theme. A selector with data-theme outweighs the bare :root, and without a
  // matching attribute the paper values stand. As each rule ends in a line break of its own,
  // joining them leaves an empty line between two rules. The snapshot test compares this text
  // exactly, so even a change of spacing here means writing tokens.css again.
  return [
    "/* Written from tokens.ts. After a change there: npx vitest run --project unit packages/ui/src/styles -u */",
    rule(":root", declarations(tokens)),
    rule(':root[data-theme="porcelain"]', declarations(themeTokens.porcelain)),
    // The engine then draws its own controls and scroll bars in dark colours too.
    rule(':root[data-theme="dark"]', ["color-scheme: dark;", ...declarations(themeTokens.dark)]),
  ].join("\n");
}

/**
 * Sets each line in by two spaces and ends it with a line break, but adds no semicolon: the lines
 * must bring their own, as those of declarations and the color-scheme line do. An empty list still
 * gives a whole rule, with the closing brace right on the next line.
 */
function rule(selector: string, lines: readonly string[]): string {
  return `${selector} {\n${lines.map((line) => `  ${line}\n`).join("")}}\n`;
}

/**
 * Turns touch with 40px into "--mlv-touch: 40px;". Values go in as they are, with no quoting or
 * escaping, which is why the font tokens carry the quotes around their family names themselves.
 * The lines keep the order in which the tokens are written in the object, so moving a token
 * changes the style sheet too, though not its effect, as no name comes twice within a rule.
 */
function declarations(values: Readonly<Record<string, string>>): string[] {
  return Object.entries(values).map(([name, value]) => `--mlv-${name}: ${value};`);
}
