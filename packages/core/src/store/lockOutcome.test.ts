import { expect, test } from "vitest";
import { type LockClaim, lockOutcome } from "./lockOutcome";
import type { LockRecord } from "./lockRecord";

const now = new Date("2026-03-01T10:01:00.000Z");
const claim: LockClaim = {
  deviceId: "portátil",
  sessionId: "mía",
  trustSameDevice: true,
  takeOverLock: false,
  lockStaleMs: 60_000,
};

test.each([
  ["one minute old is still alive", { heartbeatAt: "2026-03-01T10:00:00.000Z" }, {}, "refused"],
  ["older was left by a crash", { heartbeatAt: "2026-03-01T09:59:59.999Z" }, {}, "opens-after-crash"],
  ["a time that cannot be read never gets old", { heartbeatAt: "ayer" }, {}, "refused"],
  ["a live one can be taken over", {}, { takeOverLock: true }, "opens"],
  ["this device trusts itself", { deviceId: "portátil" }, {}, "opens-after-crash"],
  ["unless it is told not to", { deviceId: "portátil" }, { trustSameDevice: false }, "refused"],
  ["one's own is no obstacle, however old", { sessionId: "mía", heartbeatAt: "2020-01-01T00:00:00.000Z" }, {}, "opens"],
] as const)("a lock: %s", (_rule, found, claimed, outcome) => {
  const lock: LockRecord = {
    deviceId: "sobremesa",
    deviceName: "Sobremesa",
    sessionId: "otra",
    acquiredAt: "",
    heartbeatAt: now.toISOString(),
    schemaVersion: 1,
    ...found,
  };
  expect(lockOutcome(lock, { ...claim, ...claimed }, now)).toBe(outcome);
});
