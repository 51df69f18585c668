import { createHash, randomBytes } from "node:crypto";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, chromium, type Page } from "playwright-core";
import { build } from "vite";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { BridgeApi } from "../../../shared/bridgeApi";
import { createShell } from "../createShell";
import type { Shell, ShellWindow } from "../shell";

declare const marlevo: BridgeApi;

const HTML = `<!doctype html><title>Prueba</title><meta http-equiv="Content-Security-Policy"
  content="default-src 'none'; script-src 'self'; connect-src 'self'"><script src="/page.js"></script>`;
/** Looks for a way past the bridge, as a hostile script would, and notes what it finds. */
const SCRIPT = `
  console.debug((text) => { globalThis.stolen = text });
  const frame = document.head.appendChild(document.createElement("iframe")).contentWindow;
  globalThis.found = [globalThis, frame].flatMap((scope) =>
    Object.getOwnPropertyNames(scope).filter((name) => /marlevo/i.test(name)));
  console.clear();
`;

let folder: string;
let shell: Shell;
let window: ShellWindow;
let browser: Browser;
let page: Page;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "marlevo-window-"));
  await build({
    configFile: false,
    logLevel: "error",
    publicDir: false,
    build: {
      outDir: folder,
      emptyOutDir: false,
      target: "chrome140",
      lib: { entry: "src/bridge/bridge.ts", formats: ["iife"], name: "bridge", fileName: () => "bridge.js" },
    },
  });
  await writeFile(join(folder, "index.html"), HTML);
  await writeFile(join(folder, "page.js"), SCRIPT);
  shell = createShell({ userDataFolder: folder, headless: true });
  window = await shell.openWindow({
    title: "Prueba",
    width: 1000,
    height: 700,
    minWidth: 960,
    minHeight: 600,
    iconPath: "",
    background: "#1B1C1A",
    pageFolder: folder,
    bridgeScript: await readFile(join(folder, "bridge.js"), "utf8"),
  });
  const [port] = (await readFile(join(folder, "window/profile/DevToolsActivePort"), "utf8")).split("\n");
  browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
  page = browser.contexts()[0]?.pages()[0] as Page;
  page.on("dialog", () => {}); // The shell answers it.
  await page.waitForURL("https://marlevo.localhost/");
}, 300_000);

afterAll(async () => {
  await shell.close();
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
});

test("a call reaches the back end with its arguments and the address it comes from", async () => {
  const stop = window.on("call", async ({ frameUrl }, channel, args) => {
    if (channel === "project:close") throw new Error("Llamada rechazada");
    return [frameUrl, channel, args];
  });
  expect(await page.evaluate(() => marlevo.openProject("/libro «uno»", true))).toEqual([
    "https://marlevo.localhost/",
    "project:open-path",
    ["/libro «uno»", true],
  ]);
  await expect(page.evaluate(() => marlevo.closeProject())).rejects.toThrow("Llamada rechazada");
  stop();
});

test("20 MB travel both ways unharmed", async () => {
  const sent = new Uint8Array(randomBytes(20_000_000));
  const hashOf = (bytes: Uint8Array) => createHash("sha256").update(bytes).digest("hex");
  let received = "";
  const stop = window.on("call", async (_caller, channel, [name, bytes]) => {
    if (channel === "assets:add") received = `${name} ${hashOf(bytes as Uint8Array)}`;
    return { ok: true, value: { mime: "image/png", bytes: sent } };
  });
  const hash = await page.evaluate(async () => {
    const image = await marlevo.loadImage("01");
    if (!image.ok) throw new Error(image.error.message);
    await marlevo.addImageBytes("mapa.png", image.value.bytes);
    const digest = await crypto.subtle.digest("SHA-256", image.value.bytes as Uint8Array<ArrayBuffer>);
    return new Uint8Array(digest).toHex();
  });
  expect(hash).toBe(hashOf(sent));
  expect(received).toBe(`mapa.png ${hash}`);
  stop();
});

test("the page reaches nothing but the one object", async () => {
  const reached = await page.evaluate(async () => {
    const { found, stolen } = globalThis as unknown as Record<string, unknown>;
    const secret = await fetch("/%2e%2e/%2e%2e/%2e%2e/%2e%2e/etc/hostname");
    const clipboard = await navigator.permissions.query({ name: "clipboard-read" as PermissionName });
    const popup = open("/");
    return {
      found,
      stolen,
      isFrozen: Object.isFrozen(marlevo),
      secret: secret.status,
      clipboard: clipboard.state,
      popup,
    };
  });
  expect(reached).toEqual({ found: ["marlevo"], isFrozen: true, secret: 404, clipboard: "denied", popup: null });
  await page.evaluate(() => location.assign("https://example.com/"));
  expect(page.url()).toBe("https://marlevo.localhost/");
});

test("zoom reaches exact factors, and its keys never reach the page", async () => {
  for (const factor of [1.1, 0.5, 1.3]) {
    await window.setZoomFactor(factor);
    expect(await window.zoomFactor()).toBeCloseTo(factor, 10);
    expect(await page.evaluate(() => devicePixelRatio)).toBeCloseTo(factor, 5);
  }
  const actions: string[] = [];
  window.on("zoom", (action) => actions.push(action));
  await page.evaluate(() => addEventListener("keydown", ({ key }) => console.log(key), true));
  const pressed: string[] = [];
  window.on("consoleMessage", (text) => pressed.push(text));
  for (const key of ["Control+-", "Control+0", "Control+b"]) await page.keyboard.press(key);
  await expect.poll(() => pressed).toContain("b");
  expect(actions).toEqual(["out", "reset"]);
  expect(pressed).not.toContain("0");
});

test("the close button only asks, until the back end ends the window", async () => {
  let requests = 0;
  window.on("closeRequest", () => requests++);
  for (const count of [1, 2]) {
    // The engine overlooks a press that comes while it still takes back the one before.
    const press = async () => {
      await page.close({ runBeforeUnload: true });
      return requests;
    };
    await expect.poll(() => (requests < count ? press() : requests), { interval: 500, timeout: 5000 }).toBe(count);
  }
  expect(window.isAlive).toBe(true);
  const closed = new Promise<void>((resolve) => void window.on("closed", () => resolve()));
  await window.destroy();
  await closed;
  expect(window.isAlive).toBe(false);
});
