import { type ChildProcess, spawn } from "node:child_process";
import { join } from "node:path";
import type { Readable, Writable } from "node:stream";
import { setTimeout as wait } from "node:timers/promises";
import type { Protocol } from "devtools-protocol";
import { OLDEST_VERSION } from "./findChromium";
import { connect, type Session } from "./session";

export interface Chromium {
  readonly browser: Session;
  /** Waits for the first page or worker that fits, and speaks with it. */
  attach(fits: FitsTarget): Promise<Session>;
  /** Resolves when the process has ended, whoever ended it. */
  readonly ended: Promise<void>;
  end(): Promise<void>;
}

type FitsTarget = (target: Protocol.Target.TargetInfo) => boolean;

const ENDS_WITHIN_MS = 5000;

const OTHER_BROWSER =
  "Instala Google Chrome (https://www.google.com/chrome) y escribe: MARLEVO_CHROMIUM=google-chrome npm start";

/** No first-run pages, no traffic of its own, and no address that leads out: whatever the page needs comes from us. */
const QUIET = [
  "--no-first-run",
  "--no-default-browser-check",
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-sync",
  "--disable-default-apps",
  "--disable-search-engine-choice-screen",
  "--hide-crash-restore-bubble",
  // A proxy that nobody can offer, for every address: nothing leads out. Rules for names would show a warning bar.
  "--proxy-server=http://127.0.0.1:0",
  "--proxy-bypass-list=<-loopback>",
  // No bar over the page that warns of flags like these.
  "--test-type",
  // At each key press it draws what lies this near the view: by default eight screens, or half the time of a key.
  "--enable-features=ExpandCompositedCullRect:pixels/500",
  // It keeps no secrets, so it must not ask for the keyring's password.
  "--password-store=basic",
];

/** Root can't use the sandbox; everyone else keeps it. */
const AS_ROOT = process.getuid?.() === 0 ? ["--no-sandbox"] : [];

export async function launchChromium(program: string, profileFolder: string, flags: readonly string[]) {
  const child = spawn(
    program,
    ["--remote-debugging-pipe", `--user-data-dir=${profileFolder}`, ...QUIET, ...AS_ROOT, ...flags],
    {
      stdio: ["ignore", "ignore", "pipe", "pipe", "pipe"],
      env: {
        // Where no language is set up, a profile folder with an accent would leave the window without its picture.
        LANG: "C.UTF-8",
        ...process.env,
        // Reports of a crash hold pieces of the book. They would lie with those of the author's own browser.
        BREAKPAD_DUMP_LOCATION: join(profileFolder, "Crash Reports"),
      },
      // Ctrl + C in a terminal reaches us alone, so the page can still save.
      detached: true,
    },
  );
  const complaint = listen(child);
  const ended = new Promise<void>((resolve) => child.once("exit", () => resolve()).once("error", () => resolve()));
  const [toBrowser, fromBrowser] = [child.stdio[3] as Writable, child.stdio[4] as Readable];
  const sessionOf = connect(toBrowser, fromBrowser);
  const browser = sessionOf();

  const chromium: Chromium = {
    browser,
    ended,
    async attach(fits) {
      const targetId = await findTarget(browser, fits);
      const { sessionId } = await browser.send("Target.attachToTarget", { targetId, flatten: true });
      return sessionOf(sessionId);
    },
    async end() {
      browser.send("Browser.close").catch(() => {});
      const timer = setTimeout(() => kill(child), ENDS_WITHIN_MS);
      await ended;
      clearTimeout(timer);
    },
  };
  // Nobody could reach it any more, and it would keep its window.
  for (const pipe of [toBrowser, fromBrowser]) pipe.once("close", () => void chromium.end());
  try {
    await browser.send("Target.setDiscoverTargets", { discover: true });
  } catch {
    throw new Error(`«${program}» no se pudo abrir. ${await complaint()}`);
  }
  const version = await versionOf(browser);
  if (version < OLDEST_VERSION) {
    await chromium.end();
    throw new Error(
      `«${program}» es demasiado antiguo (${version}): hace falta la versión ${OLDEST_VERSION}.\n${OTHER_BROWSER}`,
    );
  }
  return chromium;
}

async function versionOf(browser: Session): Promise<number> {
  const { product } = await browser.send("Browser.getVersion"); // such as "Chrome/156.0.8078.159"
  return Number.parseInt(product.split("/")[1] ?? "", 10);
}

function findTarget(browser: Session, fits: FitsTarget): Promise<string> {
  return new Promise((resolve, reject) => {
    const look = (target: Protocol.Target.TargetInfo) => {
      if (!fits(target)) return;
      stopWaiting();
      resolve(target.targetId);
    };
    const stopWaiting = browser.on("Target.targetCreated", ({ targetInfo }) => look(targetInfo));
    browser.send("Target.getTargets").then(({ targetInfos }) => targetInfos.forEach(look), reject);
  });
}

/** What it printed first usually tells why it didn't start; the rest follows from that. */
function listen(child: ChildProcess): () => Promise<string> {
  let words = "";
  child.stderr?.on("data", (chunk) => {
    if (words.length < 10_000) words += chunk;
  });
  child.once("error", (error) => {
    words = error.message;
  });
  const silent = new Promise((resolve) => child.once("close", resolve));
  return async () => {
    await Promise.race([silent, wait(1000)]);
    if (words.includes("Missing X server")) {
      return "No hay ninguna pantalla donde dibujar la ventana. Escribe npm start en una terminal del escritorio.";
    }
    const lines = words.split("\n").filter((line) => line.trim());
    const first = lines.find((line) => /error|fatal|fail|cannot|denied|require/i.test(line)) ?? lines[0] ?? "";
    return `${first.replace(/^\[[^\]]*\] /, "")}\n${OTHER_BROWSER}`.trim();
  };
}

export function kill({ pid }: Pick<ChildProcess, "pid">): void {
  for (const target of pid ? [-pid, pid] : []) {
    try {
      process.kill(target, "SIGKILL"); // The whole group: its helpers too. Some systems begin it with a program of their own.
    } catch {
      // It has just ended.
    }
  }
}
