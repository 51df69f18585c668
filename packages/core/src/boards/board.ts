import type { EntityMeta } from "../record/entityMeta";

export const BOARD_KINDS = ["map", "sketch", "tree", "network", "timeline"] as const;

export type BoardKind = (typeof BOARD_KINDS)[number];

/** A pinned map, drawn map, family tree, relation network or timeline of the book's world. */
export interface Board extends EntityMeta {
  readonly kind: BoardKind;
  readonly name: string;
  /** As the editor last saved it; only the typed reader of its kind says what it holds. */
  readonly data: object;
}
