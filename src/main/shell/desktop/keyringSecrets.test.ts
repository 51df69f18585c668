/*
 * Checks that secrets can be read again as long as the keyring keeps its content. Two tests use a
 * keyring in memory, which can be locked at will; the last starts a real one on a message bus of
 * its own, and is skipped where the programs for that are not installed.
 */
import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { findProgram } from "./findProgram";
import { type Keyring, keyringSecrets } from "./keyringSecrets";

function memoryKeyring(): Keyring & { isLocked: boolean } {
  let kept: Uint8Array | null = null;
  const keyring = {
    isLocked: false,
    async read() {
      // Only reading fails while locked; before the first write it gives null.
      if (keyring.isLocked) throw new Error("AccessDenied");
      return kept;
    },
    async write(secret: Uint8Array) {
      kept = secret;
    },
  };
  return keyring;
}

test("a secret comes back in a later run, and only whole", async () => {
  const keyring = memoryKeyring();
  const secret = await keyringSecrets(keyring).encrypt("contraseña «larga»");
  // A new object over the same keyring stands for the later run: what it needs to decrypt can come
  // only from the keyring or the secret itself.
  const later = keyringSecrets(keyring);
  expect(await later.decrypt(secret)).toBe("contraseña «larga»");
  await expect(later.decrypt(secret.slice(0, -4))).rejects.toThrow();
  await expect(later.decrypt("")).rejects.toThrow();
});

test("without a keyring there are no secrets, and opening it later is enough", async () => {
  const keyring = memoryKeyring();
  const secrets = keyringSecrets(keyring);
  keyring.isLocked = true;
  expect(await secrets.available()).toBe(false);
  await expect(secrets.encrypt("clave")).rejects.toThrow("AccessDenied");
  // The same object is asked again, so an earlier refusal must not be remembered.
  keyring.isLocked = false;
  expect(await secrets.available()).toBe(true);
});

const hasDesktopKeyring = findProgram("gnome-keyring-daemon") && findProgram("dbus-daemon");

test.skipIf(!hasDesktopKeyring)("the desktop's own keyring keeps the key", async () => {
  const home = await mkdtemp(join(tmpdir(), "marlevo-keyring-"));
  // Without forking, the process started here is the bus itself, and killing it below ends it.
  const bus = spawn("dbus-daemon", ["--session", "--print-address", "--nofork"]);
  const [address] = await once(bus.stdout, "data");
  vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", String(address).trim());
  // Copied after the stub above, so the daemon joins the new bus. The temporary home keeps its
  // files away from the user's own keyring.
  const env = { ...process.env, HOME: home, XDG_DATA_HOME: home, XDG_RUNTIME_DIR: home };
  try {
    // Once open, it goes on in the background, and ends with the bus.
    execFileSync("gnome-keyring-daemon", ["--unlock", "--components=secrets"], { env, input: "contraseña" });
    const secret = await keyringSecrets().encrypt("clave");
    expect(await keyringSecrets().decrypt(secret)).toBe("clave");
  } finally {
    bus.kill();
    vi.unstubAllEnvs();
    await rm(home, { recursive: true, force: true });
  }
});
