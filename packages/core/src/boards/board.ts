import { type EntityMeta, isDeleted } from "../record/entityMeta";
import { compareTexts } from "../text/compareTexts";

export const BOARD_KINDS = ["map", "sketch", "tree", "network", "timeline"] as const;

export type BoardKind = (typeof BOARD_KINDS)[number];

/** A pinned map, drawn map, family tree, relation network or timeline of the book's world. */
export interface Board extends EntityMeta {
  readonly kind: BoardKind;
  readonly name: string;
  /** As the editor last saved it; only the typed reader of its kind says what it holds. */
  readonly data: object;
}

/** The living ones, the oldest first. */
export function boardsOfKind(boards: readonly Board[], kind: BoardKind): readonly Board[] {
  return boards
    .filter((board) => board.kind === kind && !isDeleted(board))
    .sort((a, b) => compareTexts(a.createdAt, b.createdAt));
}
