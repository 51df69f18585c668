import type { EntityMeta } from "../record/entityMeta";
import type { LayoutBundle } from "./layoutBundle";

/** One book's layout. */
export interface LayoutRecord extends EntityMeta {
  readonly title: string;
  /** The folder whose scenes the layout shows; without one it shows the whole manuscript. */
  readonly sourceNodeId?: string;
  readonly bundle: LayoutBundle;
}
