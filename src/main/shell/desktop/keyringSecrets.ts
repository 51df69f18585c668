import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto";
import type { SecretStore } from "../shell";

const KEY_BYTES = 32;
const IV_BYTES = 12;
const TAG_BYTES = 16;

/** Holds one secret for this user. */
export interface Keyring {
  read(): Promise<Uint8Array | null>;
  write(secret: Uint8Array): Promise<void>;
}

/** Encrypts with a random key that is made once and kept in the keyring. */
export function keyringSecrets(keyring: Keyring = desktopKeyring()): SecretStore {
  let known: Promise<Uint8Array> | undefined;

  /** Asked for only when there is a secret, so the keyring's password is never asked for without need. */
  function key(): Promise<Uint8Array> {
    known ??= readOrMakeKey(keyring).catch((error) => {
      known = undefined; // The author may open the keyring later.
      throw error;
    });
    return known;
  }

  return {
    available: () =>
      key().then(
        () => true,
        () => false,
      ),
    async encrypt(plainText) {
      const iv = randomBytes(IV_BYTES);
      const cipher = createCipheriv("aes-256-gcm", await key(), iv);
      const text = [cipher.update(plainText, "utf8"), cipher.final()];
      return Buffer.concat([iv, cipher.getAuthTag(), ...text]).toString("base64");
    },
    async decrypt(base64) {
      const bytes = Buffer.from(base64, "base64");
      const decipher = createDecipheriv("aes-256-gcm", await key(), bytes.subarray(0, IV_BYTES), {
        authTagLength: TAG_BYTES,
      });
      decipher.setAuthTag(bytes.subarray(IV_BYTES, IV_BYTES + TAG_BYTES));
      return decipher.update(bytes.subarray(IV_BYTES + TAG_BYTES), undefined, "utf8") + decipher.final("utf8");
    },
  };
}

async function readOrMakeKey(keyring: Keyring): Promise<Uint8Array> {
  const kept = await keyring.read();
  if (kept?.length === KEY_BYTES) return kept;
  const key = randomBytes(KEY_BYTES);
  await keyring.write(key);
  return key;
}

/** Named, because the library would otherwise fall back to a store that a restart of the computer empties. */
const STORE = { linux: { store: "secret-service" } } as const;

function desktopKeyring(): Keyring {
  const entry = async () => {
    const { AsyncEntry } = await import("@napi-rs/keyring");
    return new AsyncEntry("Marlevo", "clave", STORE);
  };
  return {
    async read() {
      const secret = await (await entry()).getSecret();
      return secret && Uint8Array.from(secret);
    },
    write: async (secret) => (await entry()).setSecret(secret),
  };
}
