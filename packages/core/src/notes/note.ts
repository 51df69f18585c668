import type { EntityMeta } from "../record/entityMeta";

/** The document a record belongs to; the exact spot is the record's marker in that text. */
export interface TextAnchor {
  readonly kind: "text";
  readonly docId: string;
}

export interface Note extends EntityMeta {
  /** One paragraph without line breaks. */
  readonly text: string;
  readonly resolved: boolean;
  readonly anchor: TextAnchor;
}

export interface Bookmark extends EntityMeta {
  readonly name: string;
  readonly anchor: TextAnchor;
}
