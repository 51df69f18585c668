import type { EntityMeta } from "../record/entityMeta";
import { compareTexts } from "../text/compareTexts";

/** Positive when the first record is the more recent one. Clocks differ between devices, so the revision decides first. */
export function compareRecency(
  a: Pick<EntityMeta, "rev" | "updatedAt">,
  b: Pick<EntityMeta, "rev" | "updatedAt">,
): number {
  return a.rev - b.rev || compareTexts(a.updatedAt, b.updatedAt);
}
