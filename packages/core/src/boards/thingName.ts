import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";

export interface NamedThing {
  readonly label: string;
  readonly nodeId?: string;
}

/** Something on a board bears the name of its ficha. Once that is in the trash it bears its own, if it was ever given one. */
export function thingName(binder: Binder, { label, nodeId }: NamedThing): string {
  const place = nodeId ? makeLocator(binder)(nodeId) : null;
  const title = place?.node.title ?? "";
  return place?.alive ? title : label || title;
}
