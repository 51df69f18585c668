import type { EventChannel, Events } from "../../shared/events";
import type { ZoomAction } from "../../shared/zoomAction";

/**
 * What the back end asks of the desktop. Nothing outside this folder knows which program draws the window,
 * so another shell can take its place without touching a service.
 */
export interface Shell {
  readonly dialogs: Dialogs;
  readonly folders: Folders;
  readonly secrets: SecretStore;
  readonly spelling: SpellDictionary;
  readonly hiddenPages: HiddenPages;
  /** The cuts of a family that a book uses, where the engine can't put them into a PDF by itself. */
  findFonts(family: string): Promise<readonly InstalledFont[]>;
  /**
   * False: the application already runs on this user-data folder, and its `onSecondStart` has just come forward.
   * One that answers false there is about to end, and is waited for. One of another `build` is named to the author.
   */
  claimFolder(build: string, onSecondStart: () => boolean): Promise<boolean>;
  /** Listeners attached as soon as it is there miss nothing: the page begins to load only then. */
  openWindow(options: WindowOptions): Promise<ShellWindow>;
  /** Lets the author open the application from the desktop's menu, with this command. */
  leaveMenuEntry(entry: { name: string; iconPath: string; command: readonly string[] }): void;
  /** Ends whatever the shell started. */
  close(): Promise<void>;
}

/** One cut of a family. */
export interface InstalledFont {
  readonly bytes: Uint8Array;
  readonly weight: number;
  readonly italic: boolean;
}

export interface WindowOptions {
  readonly title: string;
  readonly width: number;
  readonly height: number;
  readonly minWidth: number;
  readonly minHeight: number;
  readonly iconPath: string;
  /** Seen while nothing is painted yet. */
  readonly background: string;
  /** The folder with the page's files. */
  readonly pageFolder: string;
  /** Runs before the page's own scripts and publishes the one object the page may use. */
  readonly bridgeScript: string;
}

export interface ShellWindow {
  /** False once the page is gone, also when it went without asking. */
  readonly isAlive: boolean;
  send<E extends EventChannel>(channel: E, payload: Events[E]): void;
  /** Minimised or hidden, it comes back and takes the focus. */
  bringForward(): Promise<void>;
  /** Closes without asking again. */
  destroy(): Promise<void>;
  zoomFactor(): Promise<number>;
  setZoomFactor(factor: number): Promise<void>;
  /** Shows a menu at the place of the last right click and runs what the author chooses. */
  showMenu(entries: readonly MenuEntry[]): void;
  on<K extends keyof WindowEvents>(event: K, listener: WindowEvents[K]): () => void;
}

export interface WindowEvents {
  /** The page asks something. The value given back is its answer; a throw fails its call. */
  call: (caller: Caller, channel: string, args: readonly unknown[]) => Promise<unknown>;
  notice: (caller: Caller, channel: string, payload: unknown) => void;
  /** The author wants to close the window. It stays open until destroy. */
  closeRequest: () => void;
  /** `isLost`: nobody closed it; the browser broke down. */
  closed: (isLost: boolean) => void;
  rightClick: (click: RightClick) => void;
  /** The zoom keys, Ctrl with the wheel, or a pinch. The page itself never sees them. */
  zoom: (action: ZoomAction) => void;
  consoleMessage: (text: string) => void;
}

export interface RightClick {
  readonly x: number;
  readonly y: number;
  /** Empty when the word under the pointer is well spelt. */
  readonly misspelledWord: string;
  readonly dictionarySuggestions: readonly string[];
  readonly selectionText: string;
  readonly isEditable: boolean;
  readonly editFlags: {
    readonly canCut: boolean;
    readonly canCopy: boolean;
    readonly canPaste: boolean;
    readonly canSelectAll: boolean;
  };
  /** Puts another word in the place of the misspelt one, as one step to undo. */
  replaceMisspelling(word: string): void;
}

export type MenuEntry =
  | { readonly kind: "action"; readonly label: string; readonly enabled: boolean; readonly run: () => void }
  | {
      readonly kind: "edit";
      readonly command: "cut" | "copy" | "paste" | "selectAll";
      readonly label: string;
      readonly enabled: boolean;
    }
  | { readonly kind: "separator" };

/** The page that made a call, and the way to tell it something. */
export interface Caller {
  /** Empty when the frame is no longer known. */
  readonly frameUrl: string;
  /** Does nothing once the page is gone. */
  send<E extends EventChannel>(channel: E, payload: Events[E]): void;
}

/** Native dialogs. null: the author cancelled. Paths come as the platform writes them. */
export interface Dialogs {
  /** `canCreate` asks for a button that makes a new folder; some desktops always show one. */
  pickFolder(options: { title: string; canCreate?: boolean; startFolder?: string }): Promise<string | null>;
  pickFiles(options: { title: string; filter: FileFilter }): Promise<readonly string[] | null>;
  saveFile(options: { title: string; filter: FileFilter; proposedPath: string }): Promise<string | null>;
}

export interface FileFilter {
  readonly name: string;
  /** Without dots. */
  readonly extensions: readonly string[];
}

export interface Folders {
  readonly documents: string;
  /** Shows a file or folder selected in the file manager. */
  reveal(path: string): Promise<void>;
  /** Opens a folder in the file manager; fails with the platform's own words. */
  open(folder: string): Promise<void>;
}

/**
 * Short secrets, encrypted with a key that only the desktop's keyring holds.
 * Each answer may take a while: a locked keyring asks the author for its password first.
 */
export interface SecretStore {
  /** No keyring, no secrets: nothing is ever encrypted under a fixed key. */
  available(): Promise<boolean>;
  encrypt(plainText: string): Promise<string>;
  decrypt(base64: string): Promise<string>;
}

/** The words of the open project that count as well spelt. */
export interface SpellDictionary {
  add(word: string): void;
  remove(word: string): void;
}

/** More gain nothing, and each takes the memory of its pages. */
export const DOCUMENTS_AT_ONCE = 4;

/** Pages nobody sees, for printing and for pictures. Each is closed when its work is done. */
export interface HiddenPages {
  /**
   * Makes a PDF of each document. `DOCUMENTS_AT_ONCE` are printed side by side, each with a processor of its own.
   * `forPaper` leaves out what programs need to read the PDF aloud: a third of its size, and of the time it takes.
   * `take` gets each while others are still being printed.
   */
  printToPdfs(
    documents: readonly (() => Promise<string>)[],
    page: HiddenPage & {
      readonly forPaper?: boolean;
      readonly take: (pdf: Uint8Array, index: number) => Promise<void>;
    },
  ): Promise<void>;
  /** Draws the SVG file that is the document's text, in its own size. It may show only what it holds. */
  drawPng(document: () => Promise<string>, signal?: AbortSignal): Promise<Uint8Array>;
}

export interface HiddenPage {
  /** Answers the page's requests below the application's own address; null: there is no such file. */
  readonly resource?: (path: string) => Promise<{ readonly mime: string; readonly bytes: Uint8Array } | null>;
  /** Runs in the page once its fonts are there. It travels as text, so it may use nothing from outside itself. */
  readonly prepare?: () => void;
  /** Nobody wants the pages any more. */
  readonly signal?: AbortSignal | undefined;
}
