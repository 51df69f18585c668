import type { FileSystemPort } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import type { ProjectPaths } from "./projectPaths";
import { timeInFileName } from "./storedJson";

/** Takes a file out of the way without losing it: damaged or half-written, it may hold sentences that nothing else has. */
export async function setAside(fs: FileSystemPort, paths: ProjectPaths, file: string, now: Date): Promise<void> {
  const name = file.slice(file.lastIndexOf("/") + 1);
  await fs.rename(file, joinPath(paths.recoveredDir, `${timeInFileName(now)}-${name}`));
}
