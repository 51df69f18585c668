import { readFile } from "node:fs/promises";
import { join } from "node:path";
import type { ZoomAction } from "../shared/zoomAction";
import { type CloseGuard, guardClose, type OpenProject } from "./closeProtocol";
import { handle } from "./ipc/handle";
import type { Handlers } from "./ipc/handlers";
import { installContextMenu } from "./menu/installContextMenu";
import { PRODUCT_NAME } from "./productName";
import type { Shell, ShellWindow } from "./shell/shell";
import { nextZoom } from "./zoom";

export interface MainWindow {
  readonly window: ShellWindow;
  readonly guard: CloseGuard;
}

export async function openMainWindow(
  shell: Shell,
  pageFolder: string,
  handlers: Handlers,
  project: OpenProject,
): Promise<MainWindow> {
  const bridgeScript = await readFile(join(pageFolder, "bridge.js"), "utf8");
  const window = await shell.openWindow({
    title: PRODUCT_NAME,
    width: 1440,
    height: 900,
    minWidth: 960,
    minHeight: 600,
    iconPath: join(pageFolder, "icon.png"),
    background: "#1B1C1A",
    pageFolder,
    bridgeScript,
  });
  const calls = handle(window, handlers);
  installContextMenu(window);
  letAuthorZoom(window);
  return { window, guard: guardClose(window, project, calls) };
}

function letAuthorZoom(window: ShellWindow): void {
  // One step after the other: each starts from the factor that the last one reached.
  let last = Promise.resolve();
  const zoom = async (action: ZoomAction) => window.setZoomFactor(nextZoom(await window.zoomFactor(), action));
  window.on("zoom", (action) => {
    last = last.then(() => zoom(action)).catch((error) => console.error(error));
  });
}
