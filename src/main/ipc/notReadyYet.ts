import { BRIDGE_METHODS } from "../../shared/bridgeApi";
import type { Family, FamilyHandlers } from "./handlers";

/** Stands in for families whose service is still to come: each of their calls fails with a sentence for the author. */
export function notReadyYet<F extends Family>(...families: readonly F[]): FamilyHandlers<F> {
  const channels = Object.values(BRIDGE_METHODS).filter((channel) => families.some((f) => channel.startsWith(`${f}:`)));
  return Object.fromEntries(
    channels.map((channel) => [channel, () => refuse(channel)]),
  ) as unknown as FamilyHandlers<F>;
}

function refuse(channel: string): never {
  throw new Error(`Esta versión todavía no puede hacer esto (${channel}).`);
}
