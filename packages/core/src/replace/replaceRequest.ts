export interface ReplaceRequest {
  readonly find: string;
  readonly replaceWith: string;
  readonly matchCase: boolean;
  readonly wholeWord: boolean;
  /** The new text is set in italics. */
  readonly italic?: boolean;
}

export interface ReplacePreview {
  readonly total: number;
  readonly scenes: readonly ReplaceScene[];
}

export interface ReplaceScene {
  readonly nodeId: string;
  readonly title: string;
  /** The titles of the scene's ancestors, outermost first. */
  readonly path: readonly string[];
  readonly count: number;
  readonly snippets: readonly string[];
}

export interface ReplaceResult {
  readonly total: number;
  readonly changed: readonly {
    readonly nodeId: string;
    readonly title: string;
    readonly count: number;
    readonly words: number;
    /** The revision that holds the new text, and the snapshot with the one before. */
    readonly rev: number;
    readonly snapshotId: string;
  }[];
  readonly skipped: readonly { readonly nodeId: string; readonly title: string; readonly reason: string }[];
}

export const EMPTY_REQUEST: ReplaceRequest = {
  find: "",
  replaceWith: "",
  matchCase: false,
  wholeWord: false,
  italic: false,
};
