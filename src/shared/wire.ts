/** What travels between the page and the shell, as JSON. */
export type FromPage =
  | { readonly type: "call"; readonly id: number; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly type: "notice"; readonly channel: string; readonly payload: unknown };

export type ToPage =
  | { readonly type: "answer"; readonly id: number; readonly value: unknown }
  /** The answer is large or holds bytes: the page fetches its parcel from these addresses, piece by piece. */
  | { readonly type: "parcel"; readonly id: number; readonly pieces: readonly string[] }
  | { readonly type: "failure"; readonly id: number; readonly message: string }
  | { readonly type: "event"; readonly channel: string; readonly payload: unknown };

/** The name under which the browser puts the way out into each new page, until the bridge takes it away. */
export const BINDING = "marlevoBinding";

/** Longer messages from the page travel as a parcel in pieces of this length: twice as fast as in larger ones. */
export const LONGEST_MESSAGE = 100_000;
/** Stands before each piece of a parcel, which is Base64. An empty piece ends the parcel. */
export const PIECE = "+";
