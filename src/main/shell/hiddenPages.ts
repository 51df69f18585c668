import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { serveOrigin } from "./chromium/appOrigin";
import { launchChromium } from "./chromium/launchChromium";
import type { Session } from "./chromium/session";
import type { HiddenPage, HiddenPages } from "./shell";

const READ_BYTES = 8_000_000;

/** Each job has a browser of its own that nobody sees and that ends with it, its empty profile too. */
export function hiddenPages(findChromium: () => string): HiddenPages {
  async function work(page: HiddenPage, use: (session: Session) => Promise<Uint8Array>): Promise<Uint8Array> {
    const folder = await mkdtemp(join(tmpdir(), "marlevo-"));
    try {
      // A book with its pictures is larger than any message to the browser may be.
      const file = join(folder, "page.html");
      await writeFile(file, page.html);
      const chromium = await launchChromium(findChromium(), join(folder, "profile"), ["--headless", "about:blank"]);
      try {
        const url = pathToFileURL(file).href;
        await serveOrigin(chromium.browser, async (path) => (await page.resource?.(path)) ?? null, url);
        const session = await chromium.attach((target) => target.type === "page");
        await show(session, url);
        return await use(session);
      } finally {
        await chromium.end();
      }
    } finally {
      await rm(folder, { recursive: true, force: true, maxRetries: 5 });
    }
  }

  return {
    printToPdf: (page) =>
      work(page, async (session) => {
        const { stream } = await session.send("Page.printToPDF", {
          preferCSSPageSize: true,
          printBackground: true,
          transferMode: "ReturnAsStream",
        });
        return readStream(session, stream ?? "");
      }),
    capturePng: ({ widthPx: width, heightPx: height, scale, ...page }) =>
      work(page, async (session) => {
        const size = { width, height, deviceScaleFactor: scale, mobile: false };
        await session.send("Emulation.setDeviceMetricsOverride", size);
        const { data } = await session.send("Page.captureScreenshot", { format: "png" });
        return new Uint8Array(Buffer.from(data, "base64"));
      }),
  };
}

async function show(session: Session, url: string): Promise<void> {
  await session.send("Page.enable");
  const loaded = new Promise<void>((resolve) => session.on("Page.loadEventFired", () => resolve()));
  const { errorText } = await session.send("Page.navigate", { url });
  if (errorText) throw new Error(`La página no se pudo cargar: ${errorText}`);
  await loaded;
  await session.send("Runtime.evaluate", { expression: "document.fonts.ready.then(() => {})", awaitPromise: true });
}

async function readStream(session: Session, handle: string): Promise<Uint8Array> {
  const parts: Buffer[] = [];
  for (let isDone = false; !isDone; ) {
    const { data, base64Encoded, eof } = await session.send("IO.read", { handle, size: READ_BYTES });
    parts.push(Buffer.from(data, base64Encoded ? "base64" : "utf8"));
    isDone = eof;
  }
  return new Uint8Array(Buffer.concat(parts));
}
