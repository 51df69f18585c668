import type { TokenName } from "../../styles/tokens";

/** How far a text has come. Each tone has one highlighter colour, the same in rows, cards and tables. */
export type Tone = "idea" | "draft" | "review" | "final";

const MARKS = { idea: "blue", draft: "pink", review: "yellow", final: "green" } as const satisfies Record<Tone, string>;

/** The ground of a card. */
export function toneGround(tone: Tone): string {
  return `var(--mlv-mark-${MARKS[tone]})`;
}

/** The colour of a dot or a stroke. */
export function toneInk(tone: Tone): string {
  return `var(--mlv-mark-${MARKS[tone]}-ink)`;
}

/** The colour of a book in a saga, drawn like its spine. */
export type SpineColor = TokenName extends infer Name ? (Name extends `book-${infer Color}` ? Color : never) : never;

export function spineInk(color: SpineColor): string {
  return `var(--mlv-book-${color})`;
}
