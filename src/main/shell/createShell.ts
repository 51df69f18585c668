import { join } from "node:path";
import { findChromium, writableFolder } from "./chromium/findChromium";
import { claimFolder } from "./desktop/claimFolder";
import { desktopFolders } from "./desktop/folders";
import { findInstalledFonts } from "./desktop/installedFonts";
import { keyringSecrets } from "./desktop/keyringSecrets";
import { leaveMenuEntry } from "./desktop/menuEntry";
import { zenityDialogs } from "./desktop/zenityDialogs";
import { hiddenPages } from "./hiddenPages";
import type { Shell, ShellWindow } from "./shell";
import { createSpellChecker } from "./spelling/spellChecker";
import { WINDOW_NAME } from "./window/firstPaint";
import { openWindow } from "./window/openWindow";

export interface ShellOptions {
  readonly userDataFolder: string;
  /** The browser to use; without it the usual ones are looked for. */
  readonly chromium?: string;
  /** For tests: no screen, and a port through which they join the window. */
  readonly headless?: boolean;
}

/** The desktop as Linux offers it, with an installed Chromium to draw the window. */
export function createShell(options: ShellOptions): Shell {
  let found: string | undefined;
  const chromium = () => (found ??= findChromium(options.chromium));
  const folders = desktopFolders();
  const dialogs = zenityDialogs(folders.documents);
  const pages = hiddenPages(chromium);
  const spelling = createSpellChecker();
  const windows = new Set<ShellWindow>();
  let letGoOfFolder: (() => void) | null = null;

  return {
    dialogs,
    folders,
    secrets: keyringSecrets(),
    spelling,
    hiddenPages: pages,
    findFonts: findInstalledFonts,
    async claimFolder(build, onSecondStart) {
      letGoOfFolder = await claimFolder(options.userDataFolder, build, onSecondStart);
      return letGoOfFolder !== null;
    },
    async openWindow(windowOptions) {
      const program = chromium();
      const window = await openWindow(windowOptions, {
        chromium: program,
        folder: writableFolder(program, join(options.userDataFolder, "window")),
        spelling,
        // The dialogs are windows of another program, so ours may come to lie over them.
        onPress: dialogs.bringForward,
        flags: options.headless ? ["--headless", "--remote-debugging-port=0"] : [],
      });
      windows.add(window);
      window.on("closed", () => windows.delete(window));
      return window;
    },
    leaveMenuEntry(entry) {
      leaveMenuEntry({ ...entry, windowName: WINDOW_NAME }, join(options.userDataFolder, "marlevo.desktop"));
    },
    async close() {
      dialogs.close();
      await Promise.all([spelling.close(), pages.close(), ...[...windows].map((window) => window.destroy())]);
      // The process itself may have to stay for a disk that no longer answers, and would keep every later start away.
      letGoOfFolder?.();
    },
  };
}
