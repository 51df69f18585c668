import type { FileSystemPort } from "../store/fileSystemPort";
import { joinPath } from "../store/joinPath";
import { BACKUP_MARKER } from "../store/projectPaths";

/** Stands at the root of every external copy. Only what carries the project's own marker is ever deleted. */
export interface BackupMarker {
  readonly projectId: string;
  readonly title: string;
  readonly createdAt: string;
  /** Grows with each copy of the project, whatever the clock says. Copies made before there were numbers have 0. */
  readonly number: number;
  /** Where the project lay. Older copies don't tell. */
  readonly folder?: string;
}

export interface FinishedCopy {
  readonly name: string;
  readonly path: string;
  readonly marker: BackupMarker;
}

/** While a copy is being made its folder ends like this, so a half-made one never passes for a good one. */
export const BACKUP_PARTIAL_SUFFIX = ".parcial";

/** A project's finished copies, oldest first. */
export async function listFinishedCopies(
  fs: FileSystemPort,
  destination: string,
  projectId: string,
): Promise<readonly FinishedCopy[]> {
  const names = (await fs.list(destination)).filter((name) => !name.endsWith(BACKUP_PARTIAL_SUFFIX));
  const copies = await Promise.all(
    names.map(async (name): Promise<FinishedCopy[]> => {
      const path = joinPath(destination, name);
      const marker = await readMarker(fs, path);
      return marker?.projectId === projectId ? [{ name, path, marker }] : [];
    }),
  );
  return copies
    .flat()
    .sort(({ marker: a }, { marker: b }) => a.number - b.number || (a.createdAt < b.createdAt ? -1 : 1));
}

/** An author whose disk failed writes on in a copy, which then holds the only text there is. Opening it left these behind. */
export async function wasOpened(fs: FileSystemPort, copy: string): Promise<boolean> {
  return (await fs.exists(joinPath(copy, ".lock"))) || (await fs.exists(joinPath(copy, ".backups")));
}

/** Mostly the author's other disk is just not there. */
export function unreachableCopies(destination: string): Error {
  return new Error(`No se puede leer la carpeta de copias «${destination}». ¿Está conectado su disco?`);
}

/** null for every folder that is no copy. */
export async function readMarker(fs: FileSystemPort, folder: string): Promise<BackupMarker | null> {
  try {
    const {
      projectId,
      title,
      createdAt,
      number,
      folder: home,
    } = JSON.parse(await fs.readText(joinPath(folder, BACKUP_MARKER)));
    if (typeof projectId !== "string") return null;
    const known = Number.isSafeInteger(number) ? number : 0;
    const marker = { projectId, title: textOr(title, ""), createdAt: textOr(createdAt, ""), number: known };
    return typeof home === "string" ? { ...marker, folder: home } : marker;
  } catch {
    return null;
  }
}

function textOr(value: unknown, otherwise: string): string {
  return typeof value === "string" ? value : otherwise;
}
