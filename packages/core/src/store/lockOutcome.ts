import type { LockRecord } from "./lockRecord";

export interface LockClaim {
  readonly deviceId: string;
  readonly sessionId: string;
  /** A lock that this device left behind does not keep it out. */
  readonly trustSameDevice: boolean;
  readonly takeOverLock: boolean;
  readonly lockStaleMs: number;
}

/** "after-crash": the project opens, but whoever had it open never closed it. */
export type LockOutcome = "opens" | "opens-after-crash" | "refused";

export function lockOutcome(found: LockRecord | null, claim: LockClaim, now: Date): LockOutcome {
  if (!found || found.sessionId === claim.sessionId) return "opens";
  // A time that cannot be read gives NaN, which is never too old: the project may well be open.
  if (now.getTime() - Date.parse(found.heartbeatAt) > claim.lockStaleMs) return "opens-after-crash";
  if (claim.trustSameDevice && found.deviceId === claim.deviceId) return "opens-after-crash";
  return claim.takeOverLock ? "opens" : "refused";
}
