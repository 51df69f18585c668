import { isTextList } from "../record/storedValues";
import type { FileSystemPort, FileVersion } from "../store/fileSystemPort";
import { joinPath } from "../store/joinPath";
import { BACKUP_VERSIONS } from "../store/projectPaths";
import { toFileText } from "../store/storedJson";
import { wasOpened } from "./finishedCopies";

/** A file of the project, as it was when it was copied, and as its copy was then. */
type CopiedFile = readonly [name: string, original: FileVersion, copy: FileVersion];

/**
 * Copies the files of a project into a new copy of it. What has stayed the same since the copy before is linked from there, which
 * takes neither time nor room. The project's own files are never linked: other programs may write in them.
 */
export async function createLinkedCopy(fs: FileSystemPort, project: string, copy: string, before: string | undefined) {
  const known = before === undefined || (await wasOpened(fs, before)) ? [] : await readVersions(fs, before);
  const copied = new Map(known.map((file) => [file[0], file]));
  const originals = new Map<string, FileVersion>();

  async function copyFile(from: string, to: string): Promise<void> {
    const name = from.slice(project.length + 1);
    const version = await fs.versionOf(from); // before copying: a change in between then only costs another copy
    const earlier = `${before}/${name}`;
    const [, original, left] = copied.get(name) ?? [];
    const isSame = version !== null && version === original && left === (await fs.versionOf(earlier));
    const isLinked = isSame && (await links(earlier, to));
    if (!isLinked) await fs.copyFile(from, to);
    if (version !== null) originals.set(name, version);
  }

  /** Not every disk can, nor does any for ever so many copies. */
  function links(from: string, to: string): Promise<boolean> {
    return fs.linkFile(from, to).then(
      () => true,
      () => false,
    );
  }

  /** Once all lies there for good: some drives round the time of a file later. */
  async function keepVersions(): Promise<void> {
    const files: CopiedFile[] = [];
    for (const [name, original] of originals) {
      const left = await fs.versionOf(`${copy}/${name}`);
      if (left !== null) files.push([name, original, left]);
    }
    await fs.writeTextAtomic(joinPath(copy, BACKUP_VERSIONS), toFileText(files));
  }

  return { copyFile, keepVersions };
}

function isCopiedFile(value: unknown): value is CopiedFile {
  return isTextList(value) && value.length === 3;
}

async function readVersions(fs: FileSystemPort, copy: string): Promise<readonly CopiedFile[]> {
  try {
    const files: unknown = JSON.parse(await fs.readText(joinPath(copy, BACKUP_VERSIONS)));
    return Array.isArray(files) ? files.filter(isCopiedFile) : [];
  } catch {
    return []; // a copy from before there were links, or a damaged one: all is copied anew
  }
}
