/** What kind of story a proposed map is for, in the order in which the creator offers them. */
export const GENRES = ["fantasy", "scifi", "academy", "modern"] as const;
export type Genre = (typeof GENRES)[number];
