import { join } from "node:path";
import { type BackupManager, codeOf } from "@marlevo/core";
import { closeInTime, type OpenProject } from "./closeProtocol";
import { createServices } from "./createServices";
import { createHandlers, type Services } from "./ipc/createHandlers";
import type { Handlers } from "./ipc/handlers";
import { attachEditLog, writeStartupLog } from "./logs";
import { type MainWindow, openMainWindow } from "./mainWindow";
import { PRODUCT_NAME } from "./productName";
import { createShell } from "./shell/createShell";
import { prepareUserData, userDataFolder } from "./userData";

const {
  MARLEVO_PAGE: pageFolder = "",
  MARLEVO_CHROMIUM: chromium,
  MARLEVO_HEADLESS: headless,
  MARLEVO_LAUNCHER: launcher,
} = process.env;

// A mistake somewhere must not take the window away, and with it what the author has just written.
process.on("uncaughtException", (error) => console.error(error));

/** The author waits for the next window, and the disk of the closing copy may be slow or dead. */
const COPY_PATIENCE_MS = 5000;

const userData = userDataFolder();
const shell = createShell({ userDataFolder: userData, chromium, headless: headless === "1" });
let main: MainWindow | undefined;
let services: Services | undefined;
/** Whoever ends a desktop's session ends the browser as well as us, in any order. */
let mayReopen = true;

await start().catch(giveUp);

async function start(): Promise<void> {
  prepareUserData(userData);
  if (!(await shell.claimFolder(`${import.meta.dirname} ${pageFolder}`, comeForward))) return;
  services = createServices(shell, userData, pageFolder, (channel, payload) => main?.window.send(channel, payload));
  const { projects, recents, backups } = services;
  await openMain(createHandlers(services), projects, backups);
  void writeStartupLog(userData, recents.read);
  if (launcher) leaveMenuEntry(launcher);
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) {
    process.on(signal, () => {
      mayReopen = false;
      if (main) main.guard.requestClose();
      else void quit(projects, backups);
    });
  }
}

async function openMain(handlers: Handlers, projects: OpenProject, backups: BackupManager): Promise<void> {
  main = await openMainWindow(shell, pageFolder, handlers, projects);
  attachEditLog(main.window, userData);
  main.window.on("closed", async (isLost) => {
    if (!isLost || !mayReopen) return quit(projects, backups);
    main = undefined;
    // Without a screen there is no other window.
    await openMain(handlers, projects, backups).catch(() => quit(projects, backups));
  });
}

function leaveMenuEntry(script: string): void {
  try {
    const command = ["sh", script, process.execPath];
    shell.leaveMenuEntry({ name: PRODUCT_NAME, iconPath: join(pageFolder, "icon.png"), command });
  } catch (error) {
    console.error(error); // the terminal still opens it
  }
}

/** For a second start. False: this one is about to end, and the other may take its place. */
function comeForward(): boolean {
  if (main?.guard.isLeaving) {
    setTimeout(() => services?.backups.leaveClosingCopy(), COPY_PATIENCE_MS);
    return false;
  }
  void main?.window.bringForward();
  return true;
}

/** A window that went without asking leaves its project open. */
async function quit(project: OpenProject, backups: BackupManager): Promise<void> {
  const isClosed = await closeInTime(project);
  const { running: isCopying } = await backups.state();
  await shell.close();
  // A usual exit would wait without end for a disk that no longer answers.
  if (!isClosed || isCopying) process.kill(process.pid, "SIGKILL");
  process.exit();
}

function giveUp(error: unknown): never {
  const isDiskFull = codeOf(error) === "ENOSPC";
  console.error(isDiskFull ? "El disco está lleno." : error instanceof Error ? error.message : error);
  process.exit(1);
}
