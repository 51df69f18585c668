import { access, mkdir, rename, writeFile } from "node:fs/promises";
import { join } from "node:path";

/**
 * The browser offers nothing of its own over the author's page: no translation, no saved passwords, no addresses,
 * and no second spell checker, which would know neither Spanish nor the project's names.
 */
const PREFERENCES = {
  translate: { enabled: false },
  browser: { enable_spellchecking: false },
  credentials_enable_service: false,
  autofill: { profile_enabled: false, credit_card_enabled: false },
};

/** The browser adds its own to these settings later, so they are written only once. True: this is that once. */
export async function prepareProfile(folder: string): Promise<boolean> {
  const file = join(folder, "Default", "Preferences");
  const isThere = await access(file).then(
    () => true,
    () => false,
  );
  if (isThere) return false;
  await mkdir(join(folder, "Default"), { recursive: true });
  // A full disk would leave half a file, and the browser complains of that in windows of its own.
  await writeFile(`${file}.new`, JSON.stringify(PREFERENCES));
  await rename(`${file}.new`, file);
  return true;
}
