import { randomUUID } from "node:crypto";
import { readFileSync, writeFileSync } from "node:fs";
import { hostname } from "node:os";
import { join } from "node:path";

export interface DeviceIdentity {
  readonly deviceId: string;
  readonly deviceName: string;
}

/** The id under which this computer holds projects and syncs them; kept from one run to the next. */
export function deviceIdentity(userData: string): DeviceIdentity {
  const file = join(userData, "device.json");
  const deviceName = hostname();
  const known = readDeviceId(file);
  if (known !== null) return { deviceId: known, deviceName };

  const deviceId = randomUUID();
  try {
    writeFileSync(file, JSON.stringify({ deviceId }));
  } catch {
    // The id then holds for this run only; the author can write all the same.
  }
  return { deviceId, deviceName };
}

function readDeviceId(file: string): string | null {
  try {
    const { deviceId } = JSON.parse(readFileSync(file, "utf8"));
    return typeof deviceId === "string" ? deviceId : null;
  } catch {
    return null;
  }
}
