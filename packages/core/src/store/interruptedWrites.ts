import type { FileSystemPort } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import { type ProjectPaths, RECORD_FOLDERS, TEMP_FILE_PATTERN } from "./projectPaths";
import type { RecoveryReport } from "./records";
import { setAside } from "./setAside";
import { readStoredJson } from "./storedJson";

/**
 * A crash can leave a temporary file beside the one it was to replace. When it holds a newer revision, only its last step
 * was missing and is done now; anything else is set aside.
 */
export async function finishInterruptedWrites(
  fs: FileSystemPort,
  paths: ProjectPaths,
  now: Date,
): Promise<Pick<RecoveryReport, "promoted" | "discarded">> {
  const promoted: string[] = [];
  const discarded: string[] = [];
  for (const { temporary, target } of await findTemporaryFiles(fs, paths)) {
    const rev = await revOf(fs, temporary).catch(() => null);
    const isNewer = rev !== null && rev > ((await revOf(fs, target)) ?? -1);
    try {
      await (isNewer ? fs.rename(temporary, target) : setAside(fs, paths, temporary, now));
      (isNewer ? promoted : discarded).push(target);
    } catch {
      // The device that we take over from still saves, and was faster. Or the disk takes nothing now: the next opening does it.
    }
  }
  return { promoted, discarded };
}

async function findTemporaryFiles(fs: FileSystemPort, paths: ProjectPaths) {
  const layout = paths.folder("layout");
  const folders = [
    paths.root,
    ...RECORD_FOLDERS.map(paths.folder),
    joinPath(layout, "masters"),
    joinPath(layout, "pages"),
    ...(await fs.list(paths.snapshotsRoot)).map((name) => joinPath(paths.snapshotsRoot, name)),
  ];
  // Side by side: a novel has a folder of snapshots for each of its scenes.
  const found = await Promise.all(
    folders.map(async (folder) =>
      (await fs.list(folder)).flatMap((name) => {
        const target = TEMP_FILE_PATTERN.exec(name)?.[1];
        return target ? [{ temporary: joinPath(folder, name), target: joinPath(folder, target) }] : [];
      }),
    ),
  );
  return found.flat();
}

async function revOf(fs: FileSystemPort, path: string): Promise<number | null> {
  const stored = await readStoredJson(fs, path);
  const { value } = stored.state === "sound" ? stored : { value: null };
  return typeof value === "object" && value !== null && "rev" in value && typeof value.rev === "number"
    ? value.rev
    : null;
}
