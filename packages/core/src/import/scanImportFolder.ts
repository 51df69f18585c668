/*
 * Walks a folder tree depth first and builds an import plan from names, kinds and sizes alone.
 * Each entry is first tested for a reason to skip it; without one, a directory is walked in its
 * place and a file joins the list. The nested walk shares the lists and counters of one scan, so
 * the entry limit holds for the whole tree. Totals are put together once the root walk has ended.
 */
import { joinPath } from "../store/joinPath";
import { compareNames } from "../text/compareTexts";
import { extensionOf, importFormatOf, MAX_FILE_BYTES } from "./importFormat";
import type { ImportFileEntry, ImportFormat, ImportScan, ImportSkip } from "./importScan";
import type { ImportSource, ImportSourceEntry } from "./importSource";

/** Runaway nesting and a whole disk chosen by mistake end here. */
const SCAN_LIMITS = { maxDepth: 25, maxEntries: 100_000 };

/** Looks through a folder of manuscripts without opening a file. What cannot be imported is listed with its reason. */
export async function scanImportFolder(source: ImportSource, folder: string): Promise<ImportScan> {
  const rootPath = joinPath(folder) || "/";
  const files: ImportFileEntry[] = [];
  const skipped: ImportSkip[] = [];
  const byFormat: Partial<Record<ImportFormat, number>> = {};
  // Counts skipped entries and folders too, not just files taken.
  let entriesMet = 0;
  let folders = 0;

  async function walk(path: string, relativeFolder: string, depth: number): Promise<void> {
    // A failed listing costs only this folder; the scan goes on with its siblings. Returning early
    // also keeps it from being reported as empty besides.
    const entries = await source.list(path).catch(() => null);
    if (!entries) {
      skipped.push({ path, reason: "unreadable" });
      return;
    }
    // Comparing the length afterwards finds files at any level below, not just direct ones.
    const filesBefore = files.length;
    // Sorts a copy, since the array belongs to the source. This order becomes the order of the
    // plan.
    for (const entry of [...entries].sort((a, b) => compareNames(a.name, b.name))) {
      const { name, kind, size, mtimeMs } = entry;
      const entryPath = joinPath(path, name);
      const relativePath = relativeFolder + name;
      const format = importFormatOf(name);
      entriesMet++;
      // Entry 100,000 still passes; each later one is skipped, and a folder among them is not
      // entered.
      const reason = entriesMet > SCAN_LIMITS.maxEntries ? "too-many" : skipReasonFor(entry, depth);
      if (reason) skipped.push({ path: entryPath, reason, ...unknownExtension(name, reason) });
      else if (kind === "directory") await walk(entryPath, `${relativePath}/`, depth + 1);
      else if (format) {
        files.push({ path: entryPath, relativePath, name, format, size, mtimeMs });
        byFormat[format] = (byFormat[format] ?? 0) + 1;
      }
    }
    // The root is neither counted nor reported as empty.
    if (depth > 0 && files.length > filesBefore) folders++;
    else if (depth > 0) skipped.push({ path, reason: "empty-folder" });
  }

  // For "/" nothing follows the slash, so the path itself serves as the name.
  const rootName = rootPath.slice(rootPath.lastIndexOf("/") + 1) || rootPath;
  await walk(rootPath, "", 0);
  const bytes = files.reduce((sum, file) => sum + file.size, 0);
  return {
    rootPath,
    rootName,
    files,
    skipped,
    totals: { files: files.length, folders, bytes, byFormat },
  };
}

const SYSTEM_FILES: readonly string[] = ["thumbs.db", "desktop.ini", ".ds_store"];

/**
 * The order decides the reason: ".~lock.a.odt#" would otherwise count as hidden, and ".git" would
 * be walked as a plain directory.
 */
function skipReasonFor({ name, kind, size }: ImportSourceEntry, depth: number): ImportSkip["reason"] | null {
  if (/^~\$|^\.~lock|~$/.test(name)) return "lock-file";
  if (name.startsWith(".") || SYSTEM_FILES.includes(name.toLowerCase())) return "hidden";
  if (kind === "other") return "not-regular";
  // The depth is that of the folder holding the entry, so 25 is the deepest level walked.
  if (kind === "directory") return depth >= SCAN_LIMITS.maxDepth ? "too-deep" : null;
  if (!importFormatOf(name)) return "unsupported-format";
  return size > MAX_FILE_BYTES ? "too-large" : null;
}

function unknownExtension(name: string, reason: ImportSkip["reason"]): Pick<ImportSkip, "extension"> {
  const extension = reason === "unsupported-format" ? extensionOf(name) : "";
  return extension === "" ? {} : { extension };
}
