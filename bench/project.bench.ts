import { closeSync, fsyncSync, openSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import type { BridgeApi } from "../src/shared/bridgeApi";
import type { IpcResult } from "../src/shared/result";
import { plantQuijote } from "./plantQuijote";
import { type Row, timed } from "./row";
import { startOnProject } from "./startOnProject";

/** Both stand in the page, where the author sits and where these calls are timed. */
declare const marlevo: BridgeApi;
declare function unwrap<T>(result: IpcResult<T>): T;

/** An author rests before each save, and a computer that rested is slower than one in full run. */
const PAUSE_MS = 300;

export default async function addRows(row: Row): Promise<void> {
  const archived = true; // so that the interface leaves it alone
  const { page, pid, folder, path, end } = await startOnProject(plantQuijote, { archived });
  await page.evaluate(() => {
    const unwrap = (result: IpcResult<unknown>) => {
      if (result.ok) return result.value;
      throw new Error(result.error.message);
    };
    Object.assign(globalThis, { unwrap });
  });

  let sceneId = "";
  await row("From opening a novel of 400 scenes to its first save", async () => {
    await page.evaluate(() => marlevo.closeProject());
    const { ms, id } = await page.evaluate(async (path) => {
      const start = performance.now();
      const { manifest } = unwrap(await marlevo.openProject(path, false));
      const id = manifest.binder.filter((node) => node.kind === "text")[200]?.id ?? "";
      const scene = unwrap(await marlevo.loadDocument(id));
      await marlevo.saveDocument(scene, scene.rev).then(unwrap);
      return { ms: performance.now() - start, id };
    }, path);
    sceneId = id;
    return ms;
  });

  const bytes = readFileSync(join(path, "docs", `${sceneId}.json`));
  await page.evaluate(() => marlevo.rebuildSearchIndex()); // completes when nothing runs behind any more
  await row(`A typing save of ${Math.round(bytes.length / 1000)} KB`, () =>
    page.evaluate(
      async ([sceneId, pauseMs]) => {
        await new Promise((resolve) => setTimeout(resolve, pauseMs));
        const scene = unwrap(await marlevo.loadDocument(sceneId));
        const start = performance.now();
        unwrap(await marlevo.saveDocument(scene, scene.rev));
        return performance.now() - start;
      },
      [sceneId, PAUSE_MS] as const,
    ),
  );
  await row("One plain write and flush of the same bytes", async () => {
    await wait(PAUSE_MS);
    return timed(() => writeAndFlush(join(folder, "plain.json"), bytes));
  });

  for (const query of ["molinos", "que", "«don Quijote»"]) {
    await row(`Search of ${query}`, () =>
      page.evaluate(async (query) => {
        const start = performance.now();
        const found = unwrap(await marlevo.searchProject(query));
        if (found.scenes === 0) throw new Error("Nothing found");
        return performance.now() - start;
      }, query),
    );
  }
  await row("Memory of the back end with the novel open, in MB", async () => {
    const [, kilobytes] = /^VmRSS:\s+(\d+)/m.exec(readFileSync(`/proc/${pid}/status`, "utf8")) ?? [];
    return Number(kilobytes) / 1000;
  });
  await end();
}

function writeAndFlush(path: string, bytes: Uint8Array): void {
  const file = openSync(path, "w");
  writeFileSync(file, bytes);
  fsyncSync(file);
  closeSync(file);
}
