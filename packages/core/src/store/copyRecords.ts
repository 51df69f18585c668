import { copyTree } from "./copyTree";
import type { FileSystemPort } from "./fileSystemPort";
import { LocalFolderStore } from "./localFolderStore";
import { toFileText } from "./storedJson";

/**
 * Copies a project but for its outline, which the caller writes last: until then nobody takes the folder for a whole project.
 * Of a damaged record goes along what can be read of it, for its own copies stay behind. Answers as `copyTree` does.
 */
export async function copyRecords(
  fs: FileSystemPort,
  from: string,
  to: string,
  leaveOut: readonly string[] = [],
  copyFile?: FileSystemPort["copyFile"],
): Promise<readonly string[]> {
  const leftBehind = await copyTree(fs, from, to, ["project.json", ...leaveOut], copyFile);
  for (const [file, record] of await new LocalFolderStore(fs, from).rescued(to)) {
    await fs.writeTextAtomic(file, toFileText(record));
  }
  return leftBehind;
}
