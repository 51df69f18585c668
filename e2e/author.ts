import { mkdirSync } from "node:fs";
import { join } from "node:path";
import type { CDPSession, Page } from "playwright-core";
import { expect } from "vitest";
import { type Application, answerNextDialog, breakWindow, launch, startApplication } from "./application";

/** What an author does and sees. Stories speak in these words; where a button stands is known here alone. */
export interface Author {
  /** The window's page, for what no word is there yet. */
  readonly page: Page;
  /** Where the author keeps projects and files. */
  readonly folder: string;

  sees(text: string): Promise<void>;
  clicks(name: string): Promise<void>;
  types(text: string): Promise<void>;
  /** On the first word of a field. */
  rightClicks(field: string): Promise<void>;
  /** From the menu of the last right click. */
  chooses(entry: string): Promise<void>;
  /** Keys as the keyboard names them: "Control+z". */
  presses(keys: string): Promise<void>;
  /** As HTML, the way other programs put it on the clipboard. */
  pastes(html: string): Promise<void>;
  /** What to choose in the next dialog of the desktop. Without it the author cancels. */
  willChoose(...paths: string[]): void;

  /** In the folder "Novelas"; gives the project's own folder. */
  createsProject(title: string): Promise<string>;
  /** From the list of the home screen. */
  opensProject(title: string): Promise<void>;

  /** With the keyboard in its text. */
  addsScene(title: string): Promise<void>;
  addsFolder(title: string): Promise<void>;
  opensScene(title: string): Promise<void>;
  /** With the mouse, to the upper edge of another row, its lower edge, or into it. */
  drags(title: string, place: "before" | "after" | "into", other: string): Promise<void>;
  /** The titles of the manuscript in sight, with a dot for each level. */
  readsOutline(): Promise<readonly string[]>;
  /** The paragraphs of the open scene. */
  readsScene(): Promise<readonly string[]>;

  closesTheApp(): Promise<void>;
  opensTheApp(): Promise<void>;
  closesAndReopensTheApp(): Promise<void>;
  minimisesTheWindow(): Promise<void>;
  /** To look something up there, and comes back. */
  looksIntoAnotherWindow(): Promise<void>;
  resizesTheWindow(width: number, height: number): Promise<void>;
  /** "normal", "minimized", "maximized" or "fullscreen". */
  windowState(): Promise<string | undefined>;
  /** While it is open already. */
  opensTheAppAgain(): Promise<void>;
  /** The computer goes off, and later the author opens the application again. */
  losesPower(): Promise<void>;
  /** The browser that draws the window breaks down. */
  losesTheWindow(): Promise<void>;
  /** The story is over. */
  leaves(): Promise<void>;
}

export async function sitDown(folder: string): Promise<Author> {
  let app: Application = await startApplication(folder);

  async function findWindow() {
    const session = await app.page.context().newCDPSession(app.page);
    return { session, ...(await session.send("Browser.getWindowForTarget")) };
  }

  const scene = () => app.page.getByRole("textbox", { name: "Texto de la escena" });
  const row = (title: string) => app.page.getByRole("treeitem", { name: title, exact: true });

  async function name(title: string): Promise<void> {
    await app.page.getByRole("treeitem").getByRole("textbox").fill(title);
    await app.page.keyboard.press("Enter");
  }

  const author: Author = {
    get page() {
      return app.page;
    },
    folder,

    sees: (text) => app.page.getByText(text).first().waitFor(),
    clicks: (name) => app.page.getByRole("button", { name }).click(),
    types: (text) => app.page.keyboard.type(text),
    rightClicks: (field) =>
      app.page.getByRole("textbox", { name: field }).click({ button: "right", position: { x: 24, y: 20 } }),
    async chooses(entry) {
      const { session } = await findWindow();
      await expect.poll(() => clickNamed(session, "menuitem", entry)).toBe(true);
    },
    presses: (keys) => app.page.keyboard.press(keys),
    pastes: (html) =>
      app.page.evaluate((copied) => {
        const clipboardData = new DataTransfer();
        clipboardData.setData("text/html", copied);
        const paste = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true });
        document.activeElement?.dispatchEvent(paste);
      }, html),
    willChoose: (...paths) => answerNextDialog(folder, paths),

    async createsProject(title) {
      const parent = join(folder, "Novelas");
      mkdirSync(parent, { recursive: true });
      author.willChoose(parent);
      await app.page.getByPlaceholder("Por ejemplo").fill(title);
      await author.clicks("Elegir carpeta y crear");
      await author.sees("Guardado");
      return join(parent, `${title}.marlevo`);
    },
    opensProject: (title) => app.page.getByRole("button", { name: new RegExp(`^${title}`) }).click(),

    async addsScene(title) {
      await author.clicks("+ Nueva escena");
      await name(title);
      await expect.poll(() => scene().evaluate((text) => text === document.activeElement)).toBe(true);
    },
    async addsFolder(title) {
      await author.clicks("+ Nueva carpeta");
      await name(title);
    },
    async opensScene(title) {
      await row(title).click();
      await scene().click({ position: { x: 1, y: 1 } });
    },
    async drags(title, place, other) {
      const { height = 0 } = (await row(other).boundingBox()) ?? {};
      const y = { before: 2, into: height / 2, after: height - 2 }[place];
      await row(title).dragTo(row(other), { targetPosition: { x: 100, y } });
    },
    async readsOutline() {
      const rows = await app.page
        .getByRole("treeitem")
        .evaluateAll((items) => items.map(({ ariaLevel, ariaLabel }) => "·".repeat(Number(ariaLevel) - 1) + ariaLabel));
      return rows.slice(1, rows.indexOf("Biblia"));
    },
    readsScene: () => scene().evaluate((text) => [...text.children].map(({ textContent }) => textContent)),

    async closesTheApp() {
      await app.page.close({ runBeforeUnload: true });
      const code = await app.ended;
      if (code !== 0) throw new Error(`La aplicación terminó mal (${code}).`);
    },
    async opensTheApp() {
      app = await startApplication(folder);
    },
    async closesAndReopensTheApp() {
      await author.closesTheApp();
      await author.opensTheApp();
    },
    async minimisesTheWindow() {
      const { session, windowId } = await findWindow();
      await session.send("Browser.setWindowBounds", { windowId, bounds: { windowState: "minimized" } });
    },
    async looksIntoAnotherWindow() {
      const { session, windowId } = await findWindow();
      const isAway = () => app.page.evaluate(() => !document.hasFocus());
      await session.send("Emulation.setFocusEmulationEnabled", { enabled: false }); // else the page is told nothing
      await session.send("Browser.setWindowBounds", { windowId, bounds: { windowState: "minimized" } });
      await expect.poll(isAway).toBe(true);
      await session.send("Browser.setWindowBounds", { windowId, bounds: { windowState: "normal" } });
      await expect.poll(isAway).toBe(false);
    },
    async resizesTheWindow(width, height) {
      const { session, windowId } = await findWindow();
      await session.send("Browser.setWindowBounds", { windowId, bounds: { width, height } });
    },
    async windowState() {
      return (await findWindow()).bounds.windowState;
    },
    async opensTheAppAgain() {
      await launch(folder).ended;
    },
    async losesPower() {
      await app.kill();
      await author.opensTheApp();
    },
    async losesTheWindow() {
      app = { ...app, page: await breakWindow(folder) };
    },
    leaves: () => app.kill(),
  };
  return author;
}

/** Finds it as a screen reader does: the menu is closed to the page's scripts. */
async function clickNamed(session: CDPSession, role: string, accessibleName: string): Promise<boolean> {
  const { root } = await session.send("DOM.getDocument");
  const { nodes } = await session.send("Accessibility.queryAXTree", { nodeId: root.nodeId, role, accessibleName });
  const backendNodeId = nodes[0]?.backendDOMNodeId;
  if (!backendNodeId) return false;
  const { object } = await session.send("DOM.resolveNode", { backendNodeId });
  await session.send("Runtime.callFunctionOn", {
    objectId: object.objectId,
    functionDeclaration: "function () { this.click(); }",
  });
  return true;
}
