import type { SyncRecordKind } from "./syncConflict";

export const SYNC_STATE_FILE = ".sync-state.json";
export const SYNC_CONFLICTS_DIR = ".sync-conflicts";
/** The outline and the scenes as both sides last had them, each under the hash of its text. */
export const SYNC_AGREED_DIR = ".sync-agreed";

/**
 * What of a project's folder travels is told by its path alone, and nothing from the cloud is written anywhere else. A text that
 * a shared drive puts beside a record does not: the cloud would bring it back each time that it was taken in.
 */
const RECORD_PATH =
  /^(?:project|(?:docs|notes|bookmarks|glossary|lore|layout|assets|snapshots)\/[A-Za-z0-9_./-]+)\.json$/;
const ASSET_PATH = /^assets\/([\w-]{4,80})\.(png|jpe?g|webp|gif|svg|ttf|otf|woff2?)$/i;
const EXCLUDED =
  /\.\.|\.(?:lock|tmp)$|\/[0-9A-Z]{26}[^/0-9A-Za-z][^/]*\.json$|^\.sync-state\.json$|^(?:\.sync-conflicts|\.backups|imports)(?:\/|$)|\.sqlite(?:-wal|-shm)?$/;

export function normalizeRelPath(path: string): string {
  return path.replaceAll("\\", "/").replace(/^\.?\/+/, "");
}

export function isExcludedFromSync(path: string): boolean {
  const relPath = normalizeRelPath(path);
  return relPath === "" || EXCLUDED.test(relPath);
}

export function isSyncableRecordPath(path: string): boolean {
  return !isExcludedFromSync(path) && RECORD_PATH.test(normalizeRelPath(path));
}

export function isSyncableAssetPath(path: string): boolean {
  return !isExcludedFromSync(path) && parseAssetBinPath(path) !== null;
}

/** null for a path that is no picture's and no font's. */
export function parseAssetBinPath(path: string): { readonly assetId: string; readonly ext: string } | null {
  const [, assetId, ext] = ASSET_PATH.exec(normalizeRelPath(path)) ?? [];
  return assetId && ext ? { assetId, ext: ext.toLowerCase() } : null;
}

export function mimeForAssetExt(ext: string): string {
  return MIMES[ext.toLowerCase()] ?? "application/octet-stream";
}

const MIMES: Readonly<Record<string, string>> = {
  png: "image/png",
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  webp: "image/webp",
  gif: "image/gif",
  svg: "image/svg+xml",
  ttf: "font/ttf",
  otf: "font/otf",
  woff: "font/woff",
  woff2: "font/woff2",
};

/** null for a file that does not travel. */
export function classifyRecordPath(path: string): SyncRecordKind | null {
  if (!isSyncableRecordPath(path)) return null;
  const [folder = ""] = normalizeRelPath(path).split("/", 1);
  return KIND_OF_FOLDER[folder] ?? "manifest";
}

const KIND_OF_FOLDER: Readonly<Record<string, SyncRecordKind>> = {
  docs: "doc",
  notes: "note",
  bookmarks: "bookmark",
  glossary: "glossary",
  lore: "board",
  layout: "layout",
  assets: "asset-meta",
  snapshots: "snapshot",
};

/** Without "/" and ".", so it serves as a name in the cloud's database and on the disk. */
export function encodeRecordKey(path: string): string {
  return encodeURIComponent(normalizeRelPath(path)).replaceAll(".", "%2E");
}
