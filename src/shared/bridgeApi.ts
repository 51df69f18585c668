import type { CloudStatus, ContextMenuProvider, DamagedRecords, ImportProgress, PdfProgress } from "@marlevo/core";
import type { CallChannel, Calls, CHANNELS, PageCalls } from "./calls";
import type { CloseAnswer } from "./events";
import type { IpcResult } from "./result";

type BridgeCalls = {
  readonly [M in keyof PageCalls]: (...args: Parameters<PageCalls[M]>) => Promise<Answer<(typeof CHANNELS)[M]>>;
};

/** Only "app:get-info" answers without an envelope. */
export type Answer<C extends CallChannel> = C extends "app:get-info"
  ? ReturnType<Calls[C]>
  : IpcResult<ReturnType<Calls[C]>>;

/** The one object that the bridge publishes into the page, under the name `marlevo`. */
export interface BridgeApi extends BridgeCalls {
  onImportProgress(handler: (progress: ImportProgress) => void): () => void;
  onPdfProgress(handler: (progress: PdfProgress) => void): () => void;
  onRestored(handler: (damaged: DamagedRecords) => void): () => void;
  onTakenIn(handler: (relPaths: readonly string[]) => void): () => void;
  /** A handler that fails counts as "unsaved". */
  onBeforeClose(handler: () => Promise<CloseAnswer>): () => void;
  onStaysOpen(handler: () => void): () => void;
  onCloudStatusChange(handler: (status: CloudStatus) => void): () => void;
  setContextMenuProvider(provider: ContextMenuProvider): () => void;
}
