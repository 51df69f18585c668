import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { serveOrigin } from "./chromium/appOrigin";
import { writableFolder } from "./chromium/findChromium";
import { type Chromium, launchChromium } from "./chromium/launchChromium";
import type { Session } from "./chromium/session";
import { DOCUMENTS_AT_ONCE, type HiddenPage, type HiddenPages } from "./shell";

type Documents = readonly (() => Promise<string>)[];
type UsePage = (session: Session, index: number) => Promise<void>;

/** Larger answers take several times as long. */
const READ_BYTES = 250_000;

const FLAGS = [
  "--headless",
  // What lies ready below the address bar takes two thirds of the time in which the browser starts.
  "--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup",
  "about:blank",
];

/** Each job has a browser of its own that nobody sees and that ends with it, its empty profile too. */
export function hiddenPages(findChromium: () => string): HiddenPages & { close(): Promise<void> } {
  const browsers = new Set<Chromium>();
  const jobs = new Set<Promise<unknown>>();

  async function work(documents: Documents, page: HiddenPage, use: UsePage): Promise<void> {
    const program = findChromium();
    const parent = writableFolder(program, tmpdir());
    await mkdir(parent, { recursive: true });
    const folder = await mkdtemp(join(parent, "marlevo-"));
    const launched = launchChromium(program, join(folder, "profile"), FLAGS);
    page.signal?.addEventListener("abort", () => void launched.then(({ end }) => end()).catch(() => {}));
    const drawn = launched.then((chromium) => workIn(chromium, folder, documents, page, use));
    // Whoever waits for the pages need not wait for this too.
    const job = Promise.allSettled([drawn]).then(async () => {
      await launched.then(({ end }) => end()).catch(() => {}); // it never began
      await rm(folder, { recursive: true, force: true, maxRetries: 5 }).catch(() => {});
      jobs.delete(job);
    });
    jobs.add(job);
    return drawn;
  }

  async function workIn(chromium: Chromium, folder: string, documents: Documents, page: HiddenPage, use: UsePage) {
    browsers.add(chromium);
    const cutShort = chromium.ended.then(() => {
      browsers.delete(chromium);
      throw new Error("La página se cerró antes de quedar lista.");
    });
    const url = pathToFileURL(folder).href;
    const waiting = documents.entries();
    const served = serveOrigin(chromium.browser, async (path) => (await page.resource?.(path)) ?? null, url);
    const firstWindow = served.then(() => enter(chromium, ({ type }) => type === "page"));
    const drawn = Array.from({ length: DOCUMENTS_AT_ONCE }, async (_, place) => {
      const first = await firstWindow; // alone until the others open
      let session: Session | undefined; // one after another in the same window, which takes long to open
      for (const [index, read] of waiting) {
        // A book with its pictures is larger than any message to the browser may be.
        await writeFile(join(folder, `${index}.html`), await read());
        session ??= place === 0 ? first : await openWindow(chromium);
        await draw(session, `${url}/${index}.html`, page);
        await use(session, index);
      }
    });
    await Promise.race([Promise.all(drawn), cutShort]);
  }

  return {
    printToPdfs(documents, { forPaper = false, take, ...page }) {
      return work(documents, page, async (session, index) => {
        const options = { preferCSSPageSize: true, printBackground: true, generateTaggedPDF: !forPaper } as const;
        const { stream } = await session
          .send("Page.printToPDF", { ...options, transferMode: "ReturnAsStream" })
          .catch((cause) => {
            throw new Error("El navegador no pudo imprimir las páginas.", { cause });
          });
        await take(await readStream(session, stream ?? ""), index);
      });
    },
    async drawPng(read, signal) {
      let png: Uint8Array = new Uint8Array();
      await work([read], { signal }, async (session) => {
        const { objectId = "" } = await run(session, `(${drawPicture})()`);
        const { uuid } = await session.send("IO.resolveBlob", { objectId });
        png = await readStream(session, `blob:${uuid}`);
      });
      return png;
    },
    async close() {
      for (const browser of browsers) void browser.end();
      await Promise.allSettled(jobs);
    },
  };
}

async function openWindow(chromium: Chromium): Promise<Session> {
  // Behind another tab of the same window it would get less of the processor.
  const { targetId } = await chromium.browser.send("Target.createTarget", { url: "about:blank", newWindow: true });
  return enter(chromium, (target) => target.targetId === targetId);
}

async function enter({ attach, end }: Chromium, fits: Parameters<Chromium["attach"]>[0]): Promise<Session> {
  const session = await attach(fits);
  session.on("Inspector.targetCrashed", () => void end());
  await session.send("Page.enable");
  return session;
}

async function draw(session: Session, url: string, page: HiddenPage): Promise<void> {
  const loaded = new Promise((resolve) => session.on("Page.loadEventFired", resolve));
  const { errorText } = await session.send("Page.navigate", { url });
  if (errorText) throw new Error(`La página no se pudo cargar: ${errorText}`);
  await loaded;
  // Only a page that has been laid out knows which fonts it is waiting for.
  await run(session, `document.body.offsetHeight, document.fonts.ready.then(${page.prepare ?? "() => {}"})`);
}

async function run(session: Session, expression: string) {
  const { result, exceptionDetails } = await session.send("Runtime.evaluate", { expression, awaitPromise: true });
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  return result;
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

/** Runs in the page. The engine draws each stripe on a processor of its own. */
async function drawPicture(): Promise<Blob> {
  const svg = document.body.textContent;
  const drawing = new Image();
  drawing.src = URL.createObjectURL(new Blob([svg], { type: "image/svg+xml" }));
  await drawing.decode();
  const { naturalWidth: width, naturalHeight: height } = drawing;
  const canvas = new OffscreenCanvas(width, height);
  const pen = canvas.getContext("2d", { alpha: false, willReadFrequently: true });
  // Each stripe decodes all pictures anew. With a large scan among them that takes twice as long as one stripe alone.
  const stripe = Math.ceil(height / (svg.length > 10_000_000 ? 1 : 8));
  const tops = Array.from({ length: Math.ceil(height / stripe) }, (_, index) => index * stripe);
  const draw = async (top: number) => {
    const drawn = await createImageBitmap(drawing, 0, top, width, Math.min(stripe, height - top));
    pen?.drawImage(drawn, 0, top);
  };
  await Promise.all(tops.map(draw));
  return canvas.convertToBlob();
}
