import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { joinWindow } from "../e2e/application";
import { appHandlers } from "../src/main/ipc/appHandlers";
import type { Handlers } from "../src/main/ipc/handlers";
import { openMainWindow } from "../src/main/mainWindow";
import { createShell } from "../src/main/shell/createShell";
import type { Row } from "./row";

const BYTES = 20_000_000;

/** The real window before handlers that answer at once, so that only the way counts. */
export default async function addRows(row: Row): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), "medida-"));
  const shell = createShell({ userDataFolder: join(folder, "datos"), headless: true });
  const handlers: Partial<Handlers> = {
    ...appHandlers,
    "project:recent-list": () => [],
    "assets:add": () => null as never,
    "assets:load": () => ({ mime: "image/png", bytes: new Uint8Array(BYTES).fill(7) }),
  };
  const noProject = { isOpen: false, cameUnsaved: false, close: async () => {}, leaveShut: async () => {} };
  await openMainWindow(shell, process.env.MARLEVO_PAGE ?? "", handlers as Handlers, noProject);
  const page = await joinWindow(folder);

  await row("One call and its answer", () =>
    page.evaluate(async () => {
      const start = performance.now();
      for (let i = 0; i < 100; i++) await marlevo.recentProjects();
      return (performance.now() - start) / 100;
    }),
  );
  await row("20 MB from the page to the back end", () =>
    page.evaluate(async (size) => {
      const bytes = new Uint8Array(size).fill(7);
      const start = performance.now();
      await marlevo.addImageBytes("mapa.png", bytes);
      return performance.now() - start;
    }, BYTES),
  );
  await row("20 MB from the back end to the page", () =>
    page.evaluate(async () => {
      const start = performance.now();
      await marlevo.loadImage("mapa");
      return performance.now() - start;
    }),
  );
  await shell.close();
  rmSync(folder, { recursive: true });
}
