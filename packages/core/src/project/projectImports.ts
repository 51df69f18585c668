import type { ImportOptions, ImportProgress, ImportResult } from "../import/importReport";
import type { ImportScan } from "../import/importScan";
import type { ImportSource } from "../import/importSource";
import { type ImportRunArgs, runImport } from "../import/runImport";
import { scanImportFolder } from "../import/scanImportFolder";
import { InvalidProjectError } from "../record/errors";

/** The author's files from other programs. */
export interface Manuscripts {
  readonly source: ImportSource;
  /** One for each import. */
  readonly createReader: () => ManuscriptReader;
}

export interface ManuscriptReader {
  readonly parse: ImportRunArgs["parse"];
  close(): Promise<unknown>;
}

/** Brings folders of manuscripts into the open project, one at a time. */
export function createProjectImports({ source, createReader }: Manuscripts, store: ImportRunArgs["store"]) {
  let running: { readonly stopping: AbortController; readonly result: Promise<ImportResult> } | null = null;

  /** The folder is looked through again: what is read is never for the page to say. */
  async function importFolder(
    folder: string,
    options: ImportOptions,
    onProgress: (progress: ImportProgress) => void,
    signal: AbortSignal,
  ): Promise<ImportResult> {
    const reader = createReader();
    try {
      const scan = await scanImportFolder(source, folder);
      return await runImport({ source, scan, store, parse: reader.parse, options, onProgress, signal });
    } finally {
      await reader.close();
    }
  }

  return {
    scan: (folder: string): Promise<ImportScan> => scanImportFolder(source, folder),

    async run(folder: string, options: ImportOptions, onProgress: (progress: ImportProgress) => void) {
      if (running) throw new InvalidProjectError("ya hay una importación en curso.");
      const stopping = new AbortController();
      running = { stopping, result: importFolder(folder, options, onProgress, stopping.signal) };
      try {
        return await running.result;
      } finally {
        running = null;
      }
    },

    /** It ends by itself soon after, and what it has imported stays. */
    cancel: () => running?.stopping.abort(),

    /** Completes when nothing is being imported any more. */
    async stop(): Promise<void> {
      running?.stopping.abort();
      await running?.result.catch(() => {}); // whoever started it hears of it
    },
  };
}
