import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Chromium } from "../chromium/launchChromium";

export interface PageZoom {
  factor(): Promise<number>;
  setFactor(factor: number): Promise<void>;
}

const MANIFEST = {
  manifest_version: 3,
  name: "Zoom",
  version: "1",
  key: "TWFybGV2bw==",
  permissions: ["settingsPrivate"],
  background: { service_worker: "worker.js" },
};

/** The browser lets only the extensions it is told of change its settings. The name of one follows from its key. */
export const ZOOM_FLAGS = [
  "--enable-unsafe-extension-debugging",
  "--allowlisted-extension-id=hmdlejfhfkifkgcekaejknnklcifhiib",
];

/**
 * Only an extension may zoom a page as the browser's own menu does, and to any factor. This one only lends us that.
 * It changes the usual zoom: after a change of one page's zoom the browser would show a panel of its own over the text.
 */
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
  const factor = async () => Number(await run("chrome.tabs.getZoom(tab.id)"));
  return {
    factor,
    async setFactor(wanted) {
      await run(`chrome.settingsPrivate.setDefaultZoom(${wanted})`);
      // Keys pressed while no page listened gave it a zoom of its own. 0 takes that away.
      if (Math.abs((await factor()) - wanted) > 0.01) await run("chrome.tabs.setZoom(tab.id, 0)");
    },
  };
}
