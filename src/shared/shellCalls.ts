import type { ZoomAction } from "./zoomAction";

/**
 * What the shell's half in the page asks of the shell.
 * Neither the back end nor the page's own scripts ever see these channels.
 */
export interface ShellCalls {
  "shell:zoom": (action: ZoomAction) => void;
  /** The author pressed a button of the mouse somewhere in the window. */
  "shell:pressed": () => void;
  /** The author has stopped resizing the window. */
  "shell:resized": () => Promise<void>;
  /** Answers with those of the words that are misspelt. */
  "shell:misspelled": (words: readonly string[]) => Promise<readonly string[]>;
  "shell:right-click": (place: ClickedPlace) => Promise<void>;
  /** The author chose this row of the menu with that number. */
  "shell:menu-choice": (menu: number, row: number) => Promise<void>;
}

/** What the shell tells its half in the page. */
export interface ShellEvents {
  /** The project's words changed, so what was misspelt may be right now. */
  "shell:dictionary-changed": null;
  /** Shows a menu where the author clicked last. */
  "shell:menu": { readonly menu: number; readonly rows: readonly MenuRow[] };
  /** Puts the correction in the place of the word that the author clicked last. */
  "shell:correct": { readonly word: string; readonly correction: string };
}

/** null separates two groups. */
export type MenuRow = { readonly label: string; readonly enabled: boolean } | null;

/** Where the author pressed the right button. */
export interface ClickedPlace {
  readonly x: number;
  readonly y: number;
  /** Well spelt or not; empty where there is none, or where no spelling is checked. */
  readonly word: string;
  readonly selectionText: string;
  readonly isEditable: boolean;
  readonly editFlags: {
    readonly canCut: boolean;
    readonly canCopy: boolean;
    readonly canPaste: boolean;
    readonly canSelectAll: boolean;
  };
}

export const isShellChannel = (channel: string): channel is keyof ShellCalls => channel.startsWith("shell:");
