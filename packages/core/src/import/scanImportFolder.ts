import { joinPath } from "../store/joinPath";
import { extensionOf, importFormatOf, MAX_FILE_BYTES } from "./importFormat";
import type { ImportFileEntry, ImportFormat, ImportScan, ImportSkip, ImportTreeNode } from "./importScan";
import type { ImportSource, ImportSourceEntry } from "./importSource";

/** Runaway nesting and a whole disk chosen by mistake end here. */
const SCAN_LIMITS = { maxDepth: 25, maxEntries: 100_000 };

/** Looks through a folder of manuscripts without opening a file. What cannot be imported is listed with its reason. */
export async function scanImportFolder(source: ImportSource, folder: string): Promise<ImportScan> {
  const rootPath = joinPath(folder) || "/";
  const files: ImportFileEntry[] = [];
  const skipped: ImportSkip[] = [];
  const byFormat: Partial<Record<ImportFormat, number>> = {};
  let entriesMet = 0;
  let folders = 0;

  /** null for one that could not be listed: that is told already. */
  async function walk(path: string, relativeFolder: string, depth: number): Promise<readonly ImportTreeNode[] | null> {
    const entries = await source.list(path).catch(() => null);
    if (!entries) {
      skipped.push({ path, reason: "unreadable" });
      return null;
    }
    const children: ImportTreeNode[] = [];
    for (const entry of [...entries].sort((a, b) => naturalCompare(a.name, b.name))) {
      const { name, kind, size, mtimeMs } = entry;
      const place = { name, path: joinPath(path, name) };
      const relativePath = relativeFolder + name;
      entriesMet++;
      const reason = entriesMet > SCAN_LIMITS.maxEntries ? "too-many" : skipReasonFor(entry, depth);
      if (reason) skipped.push({ path: place.path, reason, ...unknownExtension(name, reason) });
      else if (kind === "directory") {
        const inside = await walk(place.path, `${relativePath}/`, depth + 1);
        if (inside?.length === 0) skipped.push({ path: place.path, reason: "empty-folder" });
        if (!inside || inside.length === 0) continue;
        children.push({ kind: "folder", ...place, children: inside });
        folders++;
      } else {
        const format = importFormatOf(name) as ImportFormat;
        const file = { ...place, format, size, mtimeMs };
        children.push({ kind: "file", ...file });
        files.push({ ...file, relativePath });
        byFormat[format] = (byFormat[format] ?? 0) + 1;
      }
    }
    return children;
  }

  const rootName = rootPath.slice(rootPath.lastIndexOf("/") + 1) || rootPath;
  const children = (await walk(rootPath, "", 0)) ?? [];
  const bytes = files.reduce((sum, file) => sum + file.size, 0);
  return {
    rootPath,
    rootName,
    tree: { kind: "folder", name: rootName, path: rootPath, children },
    files,
    skipped,
    totals: { files: files.length, folders, bytes, byFormat },
  };
}

/** «Cap 2» stands before «Cap 10», whatever their accents and capitals. */
export const naturalCompare = new Intl.Collator("es", { numeric: true, sensitivity: "base" }).compare;

const SYSTEM_FILES: readonly string[] = ["thumbs.db", "desktop.ini", ".ds_store"];

function skipReasonFor({ name, kind, size }: ImportSourceEntry, depth: number): ImportSkip["reason"] | null {
  if (/^~\$|^\.~lock|~$/.test(name)) return "lock-file";
  if (name.startsWith(".") || SYSTEM_FILES.includes(name.toLowerCase())) return "hidden";
  if (kind === "other") return "not-regular";
  if (kind === "directory") return depth >= SCAN_LIMITS.maxDepth ? "too-deep" : null;
  if (!importFormatOf(name)) return "unsupported-format";
  return size > MAX_FILE_BYTES ? "too-large" : null;
}

function unknownExtension(name: string, reason: ImportSkip["reason"]): Pick<ImportSkip, "extension"> {
  const extension = reason === "unsupported-format" ? extensionOf(name) : "";
  return extension === "" ? {} : { extension };
}
