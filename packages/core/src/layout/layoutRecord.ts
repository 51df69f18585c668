import type { EntityMeta } from "../record/entityMeta";

/** One book's layout. The store keeps the bundle whole and reads only the metadata. */
export interface LayoutRecord extends EntityMeta {
  readonly title: string;
  /** The folder whose scenes the layout shows; without one it shows the whole manuscript. */
  readonly sourceNodeId?: string;
  readonly bundle: {
    readonly document: object;
    readonly pages: readonly object[];
    readonly masters: readonly object[];
    readonly styles: object;
  };
}
