import { mkdir, readFile, readlink, rename, rm, writeFile } from "node:fs/promises";
import { hostname } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { kill } from "../chromium/launchChromium";
import { APP_NAME } from "./firstPaint";
import { rememberedBounds, withNormalBounds } from "./normalBounds";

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

/**
 * The browser adds its own to these settings later, so they are written only once, but for the place of the window.
 * True: it keeps no place for the window yet, as after a first start that failed.
 */
export async function prepareProfile(folder: string): Promise<boolean> {
  const lock = join(folder, "SingletonLock");
  await removeForeignLock(lock);
  await outliveHolder(lock, folder);
  const file = join(folder, "Default", "Preferences");
  const settings = await readFile(file, "utf8").catch(() => null);
  if (settings !== null) {
    const bounds = await rememberedBounds(folder);
    const mended = bounds ? withNormalBounds(settings, bounds) : settings;
    if (mended !== settings) await replaceFile(file, mended).catch(() => {}); // A size is worth no failed start.
    return !settings.includes(`"${APP_NAME}"`);
  }
  await mkdir(join(folder, "Default"), { recursive: true });
  await replaceFile(file, JSON.stringify(PREFERENCES));
  return true;
}

/** A full disk would leave half a file, and the browser complains of that in windows of its own. */
async function replaceFile(file: string, text: string): Promise<void> {
  await writeFile(`${file}.new`, text);
  await rename(`${file}.new`, file);
}

/**
 * The browser's lock is a link to "computer-pid". One of another computer stays behind when this one is renamed after a
 * power cut, or when the author moves to a new one with all files. The browser would refuse to open because of it.
 */
async function removeForeignLock(lock: string): Promise<void> {
  const holder = await readlink(lock).catch(() => null);
  if (holder !== null && holder.replace(/-\d+$/, "") !== hostname()) await rm(lock, { force: true });
}

/** After a crash of the back end, the browser that it had opened ends by itself. */
const HOLDER_ENDS_WITHIN_MS = 5000;
/** One that hangs on a dead disk does not even end then, and the author must hear of it. */
const KILLED_WITHIN_MS = 1000;

/** Until then it keeps the folder, and another one would refuse to open. */
async function outliveHolder(lock: string, folder: string): Promise<void> {
  const pid = Number((await readlink(lock).catch(() => "")).split("-").at(-1));
  // A number may have gone to another program since.
  const isThere = async () => (await readFile(`/proc/${pid}/cmdline`, "utf8").catch(() => "")).includes(folder);
  const deadline = Date.now() + HOLDER_ENDS_WITHIN_MS;
  while (pid && Date.now() < deadline + KILLED_WITHIN_MS && (await isThere())) {
    if (Date.now() > deadline) kill({ pid });
    await wait(50);
  }
}
