import type { FileSystemPort } from "./fileSystemPort";

/** The first path at which nothing lies yet. `pathOf` is asked for no suffix, then for that of 2, 3 and so on. */
export async function freePath(
  fs: FileSystemPort,
  pathOf: (suffix: string) => string,
  suffixOf = (n: number) => ` (${n})`,
): Promise<string> {
  for (let n = 1; ; n++) {
    const path = pathOf(n === 1 ? "" : suffixOf(n));
    if (!(await fs.exists(path))) return path;
  }
}
