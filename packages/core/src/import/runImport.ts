import type { Binder } from "../binder/binderNode";
import { findNode, findRoot } from "../binder/lookups";
import { isInTrash } from "../binder/trash";
import { isDeleted } from "../record/entityMeta";
import { BinderRuleError } from "../record/errors";
import { newId } from "../record/id";
import { joinPath } from "../store/joinPath";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { ProjectStore } from "../store/projectStore";
import { reasonOf } from "../store/reasonOf";
import type { ManuscriptFile, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { cleanTitle, importedFichas, importedScenes, titleOfFile } from "./importedScenes";
import { createImportOutline } from "./importOutline";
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

const FILES_PER_SAVE = 25;

/**
 * Brings the files of a scanned folder into the project: a folder for each folder, a scene for each file. What an earlier import
 * brought is left alone. A text is on the disk before the outline shows its scene, and the report names only what both have.
 */
export async function runImport(args: ImportRunArgs): Promise<ImportResult> {
  const { source, scan, store, parse, options = {}, now = () => new Date(), onProgress = () => {}, signal } = args;
  const startedAt = now().toISOString();
  let manifest = await store.getManifest();
  let outline = createImportOutline(manifest.binder, now);
  const targetId = findTarget(manifest.binder, options.targetFolderId);

  const excluded = new Set(options.exclude);
  const files = scan.files.filter((file) => !excluded.has(file.path));
  let imported: readonly ImportedFile[] = [];
  /** Imported, but not in the outline on the disk yet. */
  let waiting: ImportedFile[] = [];
  const unchanged: string[] = [];
  const changed: string[] = [];
  const errors: ImportProblem[] = [];
  let processed = 0;
  let failure: string | undefined;

  for (const file of files) {
    if (signal?.aborted) break;
    tellProgress(file.path);
    try {
      await importFile(file);
    } catch (error) {
      if (signal?.aborted && !(error instanceof ImportError)) break; // stopped while it was being read
      const code = error instanceof ImportError ? error.code : "corrupt";
      errors.push({ path: file.path, code, message: reasonOf(error) });
    }
    processed++;
    tellProgress(file.path);
    // Fewer and fewer saves: each writes the whole outline, which grows with every file.
    if (waiting.length >= Math.max(FILES_PER_SAVE, imported.length / 4)) await saveOutline().catch(() => {}); // tried again
  }

  try {
    if (waiting.length > 0) await saveOutline();
  } catch (error) {
    failure = reasonOf(error);
    for (const { path } of waiting) errors.push({ path, code: "save-failed", message: reasonOf(error) });
  }
  const report = makeReport();
  tellProgress(null);
  const reportPath = await store.saveImportReport(report.id, report).catch((error) => {
    failure ??= reasonOf(error);
    return null;
  });
  return { report, manifest, reportPath, ...(failure !== undefined && { failure }) };

  async function importFile(file: ImportFileEntry): Promise<void> {
    const { path, name, size, mtimeMs } = file;
    const bytes = await source.readFile(path).catch((error) => {
      throw new ImportError("unreadable", reasonOf(error));
    });
    const hash = await sha256Hex(bytes);
    const earlier = outline.importedFrom(path);
    if (earlier) {
      const isSame = isDeleted(earlier) || earlier.source?.hash === hash;
      (isSame ? unchanged : changed).push(path);
      return;
    }
    const splitByChapters = !options.lore && (options.splitOverrides?.[path] ?? options.splitByChapters ?? false);
    const manuscript = await parse({ name, bytes }, { ...options, splitByChapters }, signal);
    const scenes = options.lore ? importedFichas(file, manuscript, scan.rootName) : importedScenes(file, manuscript);

    try {
      for (const { id, content } of scenes) await store.saveDocument(newDocumentRecord(id, content, now()), 0);
    } catch (error) {
      throw new ImportError("save-failed", reasonOf(error));
    }

    const origin = { path, hash, size, mtimeMs, importedAt: now().toISOString() };
    const isSplit = scenes.length > 1;
    let parentId = folderFor(file.relativePath.split("/").slice(0, -1));
    if (isSplit) {
      parentId = outline.add({
        kind: "folder",
        title: titleOfFile(file),
        parentId,
        source: { ...origin, split: true },
      });
    }
    for (const [section, { content: _, ...scene }] of scenes.entries()) {
      const from = isSplit ? { ...origin, section } : origin;
      outline.add({ kind: "text", parentId, source: from, ...scene });
    }
    waiting.push({ path, scenes: scenes.length, words: manuscript.words, warnings: manuscript.warnings });
  }

  /** The binder's folder for one of the chosen folder. It is made when the first text goes into it. */
  function folderFor(names: readonly string[]): string {
    const name = names.at(-1);
    if (name === undefined && options.wrapInRootFolder === false) return targetId;
    const path = joinPath(scan.rootPath, ...names);
    const known = outline.folderFrom(path);
    if (known) return known;
    const parentId = name === undefined ? targetId : folderFor(names.slice(0, -1));
    const title = cleanTitle(name ?? scan.rootName, "Carpeta");
    return outline.add({ kind: "folder", title, parentId, source: { path, importedAt: now().toISOString() } });
  }

  async function saveOutline(): Promise<void> {
    manifest = await store.saveManifest({ ...manifest, binder: outline.toBinder() }, manifest.rev);
    outline = createImportOutline(manifest.binder, now);
    imported = [...imported, ...waiting];
    waiting = [];
  }

  function tellProgress(currentPath: string | null): void {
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
