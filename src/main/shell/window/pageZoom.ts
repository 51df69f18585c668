import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Chromium } from "../chromium/launchChromium";

export interface PageZoom {
  factor(): Promise<number>;
  setFactor(factor: number): Promise<void>;
}

const MANIFEST = { manifest_version: 3, name: "Zoom", version: "1", background: { service_worker: "worker.js" } };

/** Only an extension may zoom a page as the browser's own menu does, and to any factor. This one only lends us that. */
export async function loadPageZoom({ browser, attach }: Chromium, folder: string): Promise<PageZoom> {
  await mkdir(folder, { recursive: true });
  await writeFile(join(folder, "manifest.json"), JSON.stringify(MANIFEST));
  await writeFile(join(folder, "worker.js"), 'console.log("ready")');
  const { id } = await browser.send("Extensions.loadUnpacked", { path: folder });
  const worker = await attach((target) => target.url.startsWith(`chrome-extension://${id}/`));
  const ready = new Promise((resolve) => worker.on("Runtime.consoleAPICalled", resolve));
  await worker.send("Runtime.enable");
  await ready;

  async function run(expression: string): Promise<unknown> {
    const { result, exceptionDetails } = await worker.send("Runtime.evaluate", {
      expression: `chrome.tabs.query({}).then(([tab]) => ${expression})`,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  }
  return {
    factor: async () => Number(await run("chrome.tabs.getZoom(tab.id)")),
    setFactor: async (factor) => void (await run(`chrome.tabs.setZoom(tab.id, ${factor})`)),
  };
}
