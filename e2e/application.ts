import { spawn } from "node:child_process";
import { once } from "node:events";
import { createWriteStream, mkdirSync, readFileSync, readlinkSync, rmSync, writeFileSync } from "node:fs";
import { delimiter, join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { chromium, type Page } from "playwright-core";
import { APP_URL } from "../src/shared/appUrl";

/** The built application, running on a folder of its own. */
export interface Application {
  readonly page: Page;
  /** Of the back end. */
  readonly pid: number | undefined;
  /** Resolves with the exit code when the whole application has ended. */
  readonly ended: Promise<number | null>;
  /** Ends it without asking, as a power cut would. */
  kill(): Promise<void>;
}

/** Ends the window's browser alone, and joins the window that comes in its place. */
export async function breakWindow(folder: string): Promise<Page> {
  const browserPid = readBrowserPid(folder);
  rmSync(portFile(folder));
  if (browserPid) await killGroup(browserPid);
  return joinWindow(folder);
}

const STARTS_WITHIN_MS = 60_000; // a second on a quiet computer

/** Starts the application and joins its window. Everything it prints goes to "salida.log" in the folder. */
export async function startApplication(folder: string): Promise<Application> {
  rmSync(portFile(folder), { force: true });
  const { pid, ended, kill } = launch(folder);
  try {
    const endedEarly = ended.then(() => {
      throw new Error("La aplicación terminó antes de abrir su ventana.");
    });
    return { page: await Promise.race([joinWindow(folder), endedEarly]), pid, ended, kill };
  } catch (error) {
    await kill();
    throw new Error(`La aplicación no se pudo abrir. Registros: ${folder}`, { cause: error });
  }
}

/** Joins the page of a window that was opened without a screen. */
export async function joinWindow(folder: string): Promise<Page> {
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${await readPort(portFile(folder))}`);
  const page = browser.contexts()[0]?.pages()[0];
  if (!page) throw new Error("La aplicación no abrió ninguna ventana.");
  page.setDefaultTimeout(40_000); // a busy computer needs more than the second of a quiet one
  page.on("dialog", () => {}); // Heard but not answered: that is for the application itself.
  await page.waitForURL(APP_URL);
  return page;
}

/** Starts the process alone; a second one on the same folder ends by itself. */
export function launch(folder: string): Omit<Application, "page"> {
  const programs = join(folder, "programas");
  mkdirSync(programs, { recursive: true });
  writeFileSync(join(programs, "zenity"), ANSWERS_DIALOGS, { mode: 0o755 });
  const child = spawn(process.execPath, ["--enable-source-maps", join(process.env.MARLEVO_MAIN ?? "", "start.js")], {
    stdio: ["ignore", "pipe", "pipe"],
    env: {
      ...process.env,
      HOME: folder,
      PATH: programs + delimiter + process.env.PATH,
      MARLEVO_USER_DATA: join(folder, "datos"),
      MARLEVO_HEADLESS: "1",
      LANG: undefined, // As on a machine where nobody has set up a language.
    },
  });
  const log = createWriteStream(join(folder, "salida.log"), { flags: "a" });
  for (const stream of [child.stdout, child.stderr]) stream.pipe(log, { end: false });
  const ended = once(child, "exit").then(([code]) => code as number | null);
  return {
    pid: child.pid,
    ended,
    async kill() {
      const browserPid = readBrowserPid(folder);
      child.kill("SIGKILL");
      if (browserPid) await killGroup(browserPid);
      await ended;
    },
  };
}

/** The browser's lock on its profile is a link to "computer-pid". */
function readBrowserPid(folder: string): number | null {
  try {
    return Number(readlinkSync(join(folder, "datos/window/profile/SingletonLock")).split("-").at(-1));
  } catch {
    return null; // It has ended already.
  }
}

/** Its helpers go with it. They write to the folder until they are really gone. */
async function killGroup(leaderPid: number): Promise<void> {
  try {
    process.kill(-leaderPid, "SIGKILL");
    for (let tries = 0; tries < 50; tries++) {
      await wait(20);
      process.kill(-leaderPid, 0);
    }
  } catch {
    // Nobody left.
  }
}

/** Stands in for the desktop's dialogs: gives the next answer of the story, or cancels when there is none. */
const ANSWERS_DIALOGS = `#!/bin/sh
cd "$(dirname "$0")"
printf '%s\\n' "$*" >> dialogos.log
[ -s respuestas ] || exit 1
[ -f segundos ] && sleep "$(cat segundos)"
head -n 1 respuestas
sed -i 1d respuestas
`;

/** The story's answer to the next dialog that opens. */
export function answerNextDialog(folder: string, paths: readonly string[]): void {
  mkdirSync(join(folder, "programas"), { recursive: true });
  writeFileSync(join(folder, "programas/respuestas"), `${paths.join("//")}\n`, { flag: "a" });
}

/** From now on the author thinks for a while at each dialog. */
export function takeTimeAtDialogs(folder: string, seconds: number): void {
  writeFileSync(join(folder, "programas/segundos"), `${seconds}`);
}

const portFile = (folder: string) => join(folder, "datos/window/profile/DevToolsActivePort");

async function readPort(file: string): Promise<string> {
  for (const deadline = Date.now() + STARTS_WITHIN_MS; Date.now() < deadline; await wait(50)) {
    try {
      const [port] = readFileSync(file, "utf8").split("\n");
      if (port) return port;
    } catch {
      // Not written yet.
    }
  }
  throw new Error(`La ventana no apareció en ${STARTS_WITHIN_MS / 1000} segundos.`);
}
