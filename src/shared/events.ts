import type {
  CloudStatus,
  ContextMenuItem,
  ContextMenuRequest,
  DamagedRecords,
  ImportProgress,
  PdfProgress,
} from "@marlevo/core";

/**
 * Whether the page may go. "unsaved": something could not be written and would be lost with the page,
 * so the window stays open, the page tells the author, and only a further request closes it.
 */
export type CloseAnswer = "saved" | "unsaved";

/** What the back end tells the page. */
export interface Events {
  /** The window is about to close: save everything, then answer "app:close-ready". */
  "app:before-close": null;
  /** The window does not close after all: something is unsaved, or a save takes too long. The author writes on. */
  "app:stays-open": null;
  /** What can't be read from its own file. Opening a project reports them with its session; later reads, with this. */
  "project:restored": DamagedRecords;
  /** Files of the open project that came from another device, by their paths in its folder. The window reads them again. */
  "project:taken-in": readonly string[];
  "menu:request": ContextMenuRequest;
  "menu:action": { readonly requestId: string; readonly id: string };
  "import:progress": ImportProgress;
  "export:pdf-progress": PdfProgress;
  "cloud:status-changed": CloudStatus;
}

/** What the page tells the back end without expecting an answer. */
export interface Notices {
  "app:close-ready": CloseAnswer;
  "menu:reply": { readonly requestId: string; readonly items: readonly ContextMenuItem[] };
}

export type EventChannel = keyof Events;
export type NoticeChannel = keyof Notices;
