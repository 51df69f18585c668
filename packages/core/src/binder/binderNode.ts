import type { ImportProvenance } from "../import/importReport";
import type { BookColor } from "../record/bookColor";
import type { EntityMeta } from "../record/entityMeta";

/**
 * The book's outline as one flat list. Nodes point at their parent and are never taken out of the list: deleting only marks them.
 * Every change makes a new list in which the nodes that stay as they were are the same objects. A list itself never changes:
 * what is worked out for it, such as the index of its nodes, is kept.
 */
export type Binder = readonly BinderNode[];

/** A folder or a scene of the outline. */
export interface BinderNode extends EntityMeta {
  readonly kind: "folder" | "text";
  readonly title: string;
  /** null only for the five roots. */
  readonly parentId: string | null;
  /** Siblings are shown by ascending order; ties keep the order of the list. */
  readonly order: number;
  readonly role?: RootRole;
  /** The title was taken from the scene's text; renaming by hand removes this. */
  readonly autoTitle?: true;
  /** Absent until the scene was counted. */
  readonly words?: number;
  /** The revision from which on the scene's text has been too long for the cloud. */
  readonly unsentRev?: number;
  readonly synopsis?: string;
  readonly status?: string;
  readonly tags?: readonly string[];
  /** Words the author wants to reach. */
  readonly goal?: number;
  /** Which kind of ficha a lore sheet is. */
  readonly loreKind?: string;
  /** The asset shown on a lore sheet. */
  readonly image?: string;
  /** Only folders carry one. */
  readonly color?: BookColor;
  /** Where an imported node came from. */
  readonly source?: ImportProvenance;
}

export const ROOT_ROLES = ["manuscript", "bible", "notes", "research", "trash"] as const;

/** The five fixed sections of every book. */
export type RootRole = (typeof ROOT_ROLES)[number];
