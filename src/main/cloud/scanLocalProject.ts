import { createHash, webcrypto } from "node:crypto";
import {
  classifyRecordPath,
  type FileSystemPort,
  type FileVersion,
  isSyncableAssetPath,
  joinPath,
  type LocalAsset,
  type LocalRecord,
  readSyncedFields,
  type SyncedAsset,
} from "@marlevo/core";
import { runPool } from "./runPool";

export interface LocalScan {
  readonly records: ReadonlyMap<string, LocalRecord>;
  readonly assets: ReadonlyMap<string, ScannedAsset>;
}

export type ScannedAsset = LocalAsset & Pick<SyncedAsset, "version">;

/** The records that earlier scans have read, by the version of their file. */
export type ReadRecords = Map<string, { readonly version: FileVersion; readonly record: LocalRecord }>;

/** The folders of a project in which something travels. */
const SYNCED_FOLDERS = ["docs", "notes", "bookmarks", "glossary", "lore", "layout", "assets", "snapshots"];
/** Few, so that a save of the author's always finds the disk free. */
const SCAN_LANES = 2;

/** All that travels, with the hashes of its files as they lie on the disk. Whatever nobody has touched since is not read again. */
export async function scanLocalProject(
  fs: FileSystemPort,
  folder: string,
  known: Readonly<Record<string, SyncedAsset>> = {},
  read: ReadRecords = new Map(),
): Promise<LocalScan> {
  const records = new Map<string, LocalRecord>();
  const assets = new Map<string, ScannedAsset>();
  const paths = [
    "project.json",
    ...(await Promise.all(SYNCED_FOLDERS.map((name) => listFiles(fs, folder, name)))).flat(),
  ];
  await runPool(paths, SCAN_LANES, async (relPath) => {
    const path = joinPath(folder, relPath);
    const version = (await fs.versionOf(path)) ?? undefined;
    if (version === undefined) return;
    if (isSyncableAssetPath(relPath)) {
      const before = known[relPath];
      const isKnown = before?.version === version;
      assets.set(relPath, { relPath, version, ...(isKnown ? before : await describeBytes(await fs.readBytes(path))) });
    } else if (classifyRecordPath(relPath)) {
      const before = read.get(relPath);
      const record = before?.version === version ? before.record : describeText(relPath, await fs.readText(path));
      read.set(relPath, { version, record });
      records.set(relPath, record);
    }
  });
  return { records, assets };
}

export function describeText(relPath: string, text: string): LocalRecord {
  const kind = classifyRecordPath(relPath);
  if (!kind) throw new TypeError(`${relPath} no se sincroniza.`);
  return { relPath, kind, ...readSyncedFields(kind, text), sha256: hashText(text), sizeBytes: Buffer.byteLength(text) };
}

export function hashText(text: string): string {
  return createHash("sha256").update(text).digest("hex");
}

/** Away from the event loop: a picture may have 20 MB. */
export async function describeBytes(bytes: Uint8Array): Promise<Pick<LocalAsset, "sha256" | "sizeBytes">> {
  const hash = await webcrypto.subtle.digest("SHA-256", bytes as Uint8Array<ArrayBuffer>);
  return { sha256: Buffer.from(hash).toString("hex"), sizeBytes: bytes.length };
}

/** Links are passed over: what they lead to was never meant for the cloud. */
async function listFiles(fs: FileSystemPort, folder: string, inside: string): Promise<readonly string[]> {
  const directory = joinPath(folder, inside);
  const links = new Set(await fs.listSpecial(directory));
  const found: string[] = [];
  for (const name of await fs.list(directory)) {
    const relPath = `${inside}/${name}`;
    if (links.has(name)) continue;
    if (/\.\w+$/.test(name)) found.push(relPath);
    else if (await fs.isDirectory(joinPath(folder, relPath))) found.push(...(await listFiles(fs, folder, relPath)));
  }
  return found;
}
