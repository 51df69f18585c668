import { join } from "node:path";
import { APP_URL } from "../../../shared/appUrl";
import { serveOrigin } from "../chromium/appOrigin";
import { launchChromium } from "../chromium/launchChromium";
import { connectMenu } from "../menu/connectMenu";
import type { ShellWindow, WindowEvents, WindowOptions } from "../shell";
import type { SpellChecker } from "../spelling/spellChecker";
import { editText } from "./editText";
import { endStuckPage } from "./endStuckPage";
import { firstPaint } from "./firstPaint";
import { createListeners } from "./listeners";
import { rememberNormalBounds } from "./normalBounds";
import { pageFiles } from "./pageFiles";
import { linkPage } from "./pageLink";
import { loadPageZoom, type PageZoom, ZOOM_FLAGS } from "./pageZoom";
import { prepareProfile } from "./prepareProfile";
import { bringForward, keepSmallestSize } from "./windowBounds";

export interface WindowPlace {
  /** The browser that draws the window. */
  readonly chromium: string;
  /** Keeps what the page stores between two runs. */
  readonly folder: string;
  readonly spelling: SpellChecker;
  readonly flags: readonly string[];
  /** The author pressed the mouse in the window. */
  onPress(): void;
}

/** A page that lived for less time than this would only fail again. */
const RELOADS_AFTER_MS = 10_000;

export async function openWindow(options: WindowOptions, place: WindowPlace): Promise<ShellWindow> {
  const listeners = createListeners<WindowEvents>();
  const profile = join(place.folder, "profile");
  const needsPlace = await prepareProfile(profile);
  const chromium = await launchChromium(place.chromium, profile, [
    `--app=${firstPaint(options)}`,
    // Later the window comes back as the author left it, which a size given here would prevent.
    ...(needsPlace ? [`--window-size=${options.width},${options.height}`] : []),
    "--class=Marlevo",
    ...ZOOM_FLAGS,
    ...place.flags,
  ]);
  const page = await chromium.attach((target) => target.type === "page");
  const { targetInfo } = await page.send("Target.getTargetInfo");
  // The application has one window, whatever the browser may think of opening.
  chromium.browser.on("Target.targetCreated", ({ targetInfo: { type, targetId } }) => {
    if (type === "page") chromium.browser.send("Target.closeTarget", { targetId }).catch(() => {});
  });
  const link = await linkPage(page, options.bridgeScript, {
    async call(caller, channel, args) {
      const [answer] = listeners.tell("call", caller, channel, args);
      if (!answer) throw new Error(`Nadie atiende «${channel}».`);
      return answer;
    },
    notice: (caller, channel, payload) => void listeners.tell("notice", caller, channel, payload),
    consoleMessage: (text) => void listeners.tell("consoleMessage", text),
  });
  const files = pageFiles(options.pageFolder, options.iconPath);
  await Promise.all([
    serveOrigin(chromium.browser, async (path) => (await link.findParcel(path)) ?? files(path)),
    // Refuses every permission but this one.
    chromium.browser.send("Browser.grantPermissions", {
      origin: new URL(APP_URL).origin,
      permissions: ["clipboardSanitizedWrite"],
    }),
  ]);

  let isAlive = true;
  let loadedAt = Number.POSITIVE_INFINITY;
  let hasCrashed = false;
  let zoom: Promise<PageZoom> | undefined;
  /** Only for those who zoom: it takes a process of its own. */
  const loadZoom = () => (zoom ??= loadPageZoom(chromium, join(place.folder, "zoom")));

  async function keepBounds(): Promise<void> {
    const bounds = await keepSmallestSize(page, options.minWidth, options.minHeight);
    if (bounds) await rememberNormalBounds(profile, bounds);
  }

  function end(): Promise<void> {
    isAlive = false;
    return chromium.end();
  }

  page.on("Page.loadEventFired", () => {
    loadedAt = Date.now();
    // The window's close button asks only a page that has been used.
    page.send("Runtime.evaluate", { expression: "0", userGesture: true }).catch(() => {});
    page.send("Page.resetNavigationHistory").catch(() => {});
    keepBounds().catch(() => {}); // it comes back as a smaller screen had left it
    // The keyboard went with the old page, and the author may still be typing.
    if (hasCrashed) page.send("Page.bringToFront").catch(() => {});
    hasCrashed = false;
  });
  page.on("Page.javascriptDialogOpening", async ({ type }) => {
    if (type !== "beforeunload") return;
    await page.send("Page.handleJavaScriptDialog", { accept: false }).catch(() => {});
    listeners.tell("closeRequest");
  });
  page.on("Inspector.targetCrashed", () => {
    console.error("La página de la ventana ha fallado.");
    hasCrashed = true;
    if (Date.now() - loadedAt > RELOADS_AFTER_MS) page.send("Page.navigate", { url: APP_URL }).catch(() => {});
    else void end();
  });
  endStuckPage(page);
  // The browser may outlast its window, and nobody would see that the application still runs.
  chromium.browser.on("Target.targetDestroyed", ({ targetId }) => {
    if (targetId === targetInfo.targetId) void end();
  });
  void chromium.ended.then(() => {
    const isLost = isAlive && Date.now() - loadedAt > RELOADS_AFTER_MS;
    isAlive = false;
    listeners.tell("closed", isLost);
  });

  link.answer("shell:zoom", (action) => void listeners.tell("zoom", action));
  link.answer("shell:pressed", place.onPress);
  link.answer("shell:resized", keepBounds);
  link.answer("shell:misspelled", place.spelling.misspelled);
  place.spelling.onWordsChanged(() => link.tell("shell:dictionary-changed", null));
  const showMenu = connectMenu(link, {
    spelling: place.spelling,
    rightClick: (click) => void listeners.tell("rightClick", click),
    edit: (command) => editText(page, command),
  });

  // Not waited for: whoever opened the window attaches its listeners before the page can ask anything.
  page.send("Page.navigate", { url: APP_URL }).catch(() => {});

  return {
    get isAlive() {
      return isAlive;
    },
    send: link.send,
    on: listeners.on,
    bringForward: () => bringForward(page),
    destroy: end,
    zoomFactor: async () => (await loadZoom()).factor(),
    setZoomFactor: async (factor) => (await loadZoom()).setFactor(factor),
    showMenu,
  };
}
