import type { Binder } from "../binder/binderNode";
import { findNode, findRoot } from "../binder/lookups";
import { isInTrash } from "../binder/trash";
import { isDeleted } from "../record/entityMeta";
import { BinderRuleError } from "../record/errors";
import { newId } from "../record/id";
import { workAhead } from "../record/workAhead";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { ProjectStore } from "../store/projectStore";
import { reasonOf } from "../store/reasonOf";
import type { ManuscriptFile, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { importedFichas, importedScenes } from "./importedScenes";
import { createImportOutline, type SceneWithSource, withSources } from "./importOutline";
import type {
  ImportedFile,
  ImportOptions,
  ImportProblem,
  ImportProgress,
  ImportReport,
  ImportResult,
} from "./importReport";
import type { ImportFileEntry, ImportScan } from "./importScan";
import type { ImportSource } from "./importSource";

export interface ImportRunArgs {
  readonly source: Pick<ImportSource, "readFile">;
  readonly scan: ImportScan;
  readonly store: Pick<ProjectStore, "getManifest" | "saveManifest" | "saveDocument" | "saveImportReport">;
  /** It may keep the file's bytes for itself. An aborted signal ends it. */
  readonly parse: (file: ManuscriptFile, options: ImportOptions, signal?: AbortSignal) => Promise<ParsedManuscript>;
  readonly options?: ImportOptions;
  readonly now?: () => Date;
  readonly onProgress?: (progress: ImportProgress) => void;
  readonly signal?: AbortSignal;
}

/** After a power cut, the scenes of so many files are found without their titles and folders. */
const FILES_PER_SAVE = 25;
/** Each waits for the disk more than once, and the disk writes many as fast as one. */
const FILES_AT_ONCE = 8;

/** What a file is that no reader was ready for. */
const DAMAGED: Pick<ImportError, "code" | "warnings"> = { code: "corrupt" };

/** What came of a file. */
type Brought = { readonly file: ImportFileEntry } & (
  | { readonly problem: ImportProblem }
  /** Since an earlier import, which stays as it is. */
  | { readonly isChanged: boolean }
  | { readonly manuscript: ParsedManuscript; readonly scenes: readonly SceneWithSource[] }
);

/**
 * Brings the files of a scanned folder into the project: a folder for each folder, a scene for each file. What an earlier import
 * brought is left alone. A text is on the disk before the outline shows its scene, and the report names only what both have.
 */
export async function runImport(args: ImportRunArgs): Promise<ImportResult> {
  const { source, scan, store, parse, options = {}, now = () => new Date(), onProgress = () => {}, signal } = args;
  const startedAt = now().toISOString();
  let manifest = await store.getManifest();
  const place = {
    scan,
    targetId: findTarget(manifest.binder, options.targetFolderId),
    isWrapped: options.wrapInRootFolder !== false,
    now,
  };
  let outline = createImportOutline(manifest.binder, place);

  const excluded = new Set(options.exclude);
  const files = scan.files.filter((file) => !excluded.has(file.path));
  let imported: readonly ImportedFile[] = [];
  /** Imported, but not in the outline on the disk yet. */
  let waiting: ImportedFile[] = [];
  const unchanged: string[] = [];
  const changed: string[] = [];
  const errors: ImportProblem[] = [];
  let processed = 0;
  let currentPath: string | null = null;
  let failure: string | undefined;

  for await (const brought of workAhead(files, FILES_AT_ONCE, bringIn)) {
    if (!brought) continue; // the import was stopped before
    takeIn(brought);
    processed++;
    tellProgress();
    // Less and less often: each save writes the whole outline, which grows with every file.
    if (waiting.length >= Math.max(FILES_PER_SAVE, imported.length / 20)) await saveOutline().catch(() => {}); // tried again
  }

  try {
    if (waiting.length > 0) await saveOutline();
  } catch (error) {
    failure = reasonOf(error);
    for (const { path } of waiting) errors.push({ path, code: "save-failed", message: reasonOf(error) });
  }
  const report = makeReport();
  currentPath = null;
  tellProgress();
  const reportPath = await store.saveImportReport(report.id, report).catch((error) => {
    failure ??= reasonOf(error);
    return null;
  });
  return { report, manifest, reportPath, ...(failure !== undefined && { failure }) };

  async function bringIn(file: ImportFileEntry): Promise<Brought | null> {
    if (signal?.aborted) return null;
    currentPath = file.path;
    tellProgress();
    try {
      return { file, ...(await readFile(file)) };
    } catch (error) {
      if (signal?.aborted && !(error instanceof ImportError)) return null; // stopped while it was being read
      const { code, warnings } = error instanceof ImportError ? error : DAMAGED;
      return { file, problem: { path: file.path, code, message: reasonOf(error), warnings } };
    }
  }

  /** All that takes long. Its texts are on the disk afterwards. */
  async function readFile(file: ImportFileEntry) {
    const { path, name, size, mtimeMs } = file;
    const bytes = await source.readFile(path).catch((error) => {
      throw new ImportError("unreadable", reasonOf(error));
    });
    const hash = await sha256Hex(bytes);
    const earlier = outline.importedFrom(path);
    if (earlier) return { isChanged: !isDeleted(earlier) && earlier.source?.hash !== hash };
    const splitByChapters = !options.lore && (options.splitOverrides?.[path] ?? options.splitByChapters ?? false);
    const manuscript = await parse({ name, bytes }, { ...options, splitByChapters }, signal);
    const made = options.lore ? importedFichas(file, manuscript, scan.rootName) : importedScenes(file, manuscript);
    const scenes = withSources(made, { path, hash, size, mtimeMs, importedAt: now().toISOString() });
    try {
      for (const { id, content, words: _, ...imported } of scenes) {
        if (outline.foundScene(imported.source)) continue; // a power cut had ended the import that brought its text
        await store.saveDocument({ ...newDocumentRecord(id, content, now()), imported }, 0);
      }
    } catch (error) {
      throw new ImportError("save-failed", reasonOf(error));
    }
    return { manuscript, scenes };
  }

  function takeIn(brought: Brought): void {
    const { path } = brought.file;
    if ("problem" in brought) errors.push(brought.problem);
    else if ("isChanged" in brought) (brought.isChanged ? changed : unchanged).push(path);
    else {
      const { scenes, manuscript } = brought;
      outline.addScenes(brought.file, scenes);
      waiting.push({ path, scenes: scenes.length, words: manuscript.words, warnings: manuscript.warnings });
    }
  }

  async function saveOutline(): Promise<void> {
    manifest = await store.saveManifest({ ...manifest, binder: outline.toBinder() }, manifest.rev);
    outline = createImportOutline(manifest.binder, place);
    imported = [...imported, ...waiting];
    waiting = [];
  }

  function tellProgress(): void {
    onProgress({
      processed,
      total: files.length,
      currentPath,
      imported: imported.length + waiting.length,
      unchanged: unchanged.length,
      changed: changed.length,
      errors: errors.length,
    });
  }

  function makeReport(): ImportReport {
    const pending = files.length - processed;
    return {
      schemaVersion: 1,
      id: newId(),
      startedAt,
      finishedAt: now().toISOString(),
      sourcePath: scan.rootPath,
      cancelled: pending > 0,
      options,
      totals: {
        filesFound: scan.files.length,
        imported: imported.length,
        scenes: imported.reduce((sum, file) => sum + file.scenes, 0),
        words: imported.reduce((sum, file) => sum + file.words, 0),
        unchanged: unchanged.length,
        changed: changed.length,
        skipped: scan.skipped.length,
        excluded: scan.files.length - files.length,
        errors: errors.length,
        pending,
      },
      imported,
      unchanged,
      changed,
      skipped: scan.skipped,
      errors,
    };
  }
}

function findTarget(binder: Binder, id: string | undefined): string {
  const target = id === undefined ? findRoot(binder, "manuscript") : findNode(binder, id);
  if (target.kind === "folder" && !isInTrash(binder, target)) return target.id;
  throw new BinderRuleError("La carpeta de destino no es válida.");
}

async function sha256Hex(bytes: Uint8Array): Promise<string> {
  const digest = await crypto.subtle.digest("SHA-256", bytes as Uint8Array<ArrayBuffer>);
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, "0")).join("");
}
