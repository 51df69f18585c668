import type {
  BookHost,
  CloudHost,
  CloudStatus,
  ContextMenuProvider,
  DamagedRecords,
  FoundScenes,
  ImportOptions,
  ImportProgress,
  ImportResult,
  PdfExportResult,
  PdfJob,
  PdfProgress,
  ProjectSession,
} from "@marlevo/core";

export interface OpeningOptions {
  readonly takeOverLock?: boolean;
  /** Parts a copy from the book that it was made of: it gets a new id. */
  readonly asOwnBook?: boolean;
}

/**
 * The interface's only view of the world outside its window. A host may have no cloud; screens then show nothing of it.
 * A failure carries the back end's message for the author and, for those that callers tell apart, its name.
 */
export interface ProjectHost extends BookHost, Partial<CloudHost> {
  openProject(path: string, options?: OpeningOptions): Promise<ProjectSession>;
  search(query: string): Promise<FoundScenes>;
  runImport(
    path: string,
    options: ImportOptions,
    onProgress: (progress: ImportProgress) => void,
  ): Promise<ImportResult>;
  exportPdf(job: PdfJob, onProgress?: (progress: PdfProgress) => void): Promise<PdfExportResult | null>;
  setContextMenuProvider(provider: ContextMenuProvider): () => void;
  /** The window waits for the handler before it closes. After "unsaved" it stays open until the author asks again. */
  onBeforeClose(handler: () => Promise<"saved" | "unsaved">): () => void;
  /** The window stays after all, because something is unsaved or a save takes too long. */
  onStaysOpen(listener: () => void): () => void;
  /**
   * After the opening, a damaged record was read from one of its copies: the author may miss a few sentences.
   * The listener gets the ids of all such records since the opening.
   */
  onRestored?(listener: (damaged: DamagedRecords) => void): () => void;
  /** Files of the open project came from another device, by their paths in its folder. */
  onTakenIn?(listener: (relPaths: readonly string[]) => void): () => void;

  cloudSignInGoogle?(): Promise<CloudStatus>;
  onCloudStatusChange?(listener: (status: CloudStatus) => void): () => void;
}
