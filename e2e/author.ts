import type { Page } from "playwright-core";
import { type Application, answerNextDialog, launch, startApplication } from "./application";

/** What an author does and sees. Stories speak in these words; where a button stands is known here alone. */
export interface Author {
  /** The window's page, for what no word is there yet. */
  readonly page: Page;
  /** Where the author keeps projects and files. */
  readonly folder: string;

  sees(text: string): Promise<void>;
  clicks(name: string): Promise<void>;
  types(text: string): Promise<void>;
  /** Keys as the keyboard names them: "Control+z". */
  presses(keys: string): Promise<void>;
  /** What to choose in the next dialog of the desktop. Without it the author cancels. */
  willChoose(...paths: string[]): void;

  closesTheApp(): Promise<void>;
  closesAndReopensTheApp(): Promise<void>;
  minimisesTheWindow(): Promise<void>;
  /** "normal", "minimized", "maximized" or "fullscreen". */
  windowState(): Promise<string | undefined>;
  /** While it is open already. */
  opensTheAppAgain(): Promise<void>;
  /** The computer goes off, and later the author opens the application again. */
  losesPower(): Promise<void>;
  /** The story is over. */
  leaves(): Promise<void>;
}

export async function sitDown(folder: string): Promise<Author> {
  let app: Application = await startApplication(folder);

  async function findWindow() {
    const session = await app.page.context().newCDPSession(app.page);
    return { session, ...(await session.send("Browser.getWindowForTarget")) };
  }

  const author: Author = {
    get page() {
      return app.page;
    },
    folder,

    sees: (text) => app.page.getByText(text).first().waitFor(),
    clicks: (name) => app.page.getByRole("button", { name }).click(),
    types: (text) => app.page.keyboard.type(text),
    presses: (keys) => app.page.keyboard.press(keys),
    willChoose: (...paths) => answerNextDialog(folder, paths),

    async closesTheApp() {
      await app.page.close({ runBeforeUnload: true });
      const code = await app.ended;
      if (code !== 0) throw new Error(`La aplicación terminó mal (${code}).`);
    },
    async closesAndReopensTheApp() {
      await author.closesTheApp();
      app = await startApplication(folder);
    },
    async minimisesTheWindow() {
      const { session, windowId } = await findWindow();
      await session.send("Browser.setWindowBounds", { windowId, bounds: { windowState: "minimized" } });
    },
    async windowState() {
      return (await findWindow()).bounds.windowState;
    },
    async opensTheAppAgain() {
      await launch(folder).ended;
    },
    async losesPower() {
      await app.kill();
      app = await startApplication(folder);
    },
    leaves: () => app.kill(),
  };
  return author;
}
