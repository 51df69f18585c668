/** The colours a folder of the binder may carry, as the spine of a book in a saga. */
export const BOOK_COLORS = ["clay", "violet", "teal", "slate", "ochre", "olive"] as const;

export type BookColor = (typeof BOOK_COLORS)[number];

export function isBookColor(value: unknown): value is BookColor {
  return BOOK_COLORS.some((color) => color === value);
}
