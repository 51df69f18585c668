/** One right click in the page, as the back end tells it. */
export interface ContextMenuRequest {
  readonly requestId: string;
  readonly x: number;
  readonly y: number;
  readonly selectionText: string;
  readonly isEditable: boolean;
  readonly misspelledWord: string;
}

/** An entry that the interface adds to the right-click menu. */
export interface ContextMenuItem {
  readonly id: string;
  readonly label: string;
  /** Enabled unless it says false. */
  readonly enabled?: boolean;
}

export interface ContextMenuAnswer {
  readonly items: readonly ContextMenuItem[];
  readonly run: (id: string) => void;
}

/** Answers a right click with the interface's own entries and runs the one that was chosen. */
export type ContextMenuProvider = (request: ContextMenuRequest) => ContextMenuAnswer | Promise<ContextMenuAnswer>;
