import type { FileSystemPort } from "../store/fileSystemPort";
import { joinPath } from "../store/joinPath";
import { DOWNLOAD_EXTENSION, PROJECT_FOLDER_EXTENSION, projectPaths } from "../store/projectPaths";

/** The book that the author means: the chosen folder, one that it lies in, or the only one in it. */
export async function findBook(fs: FileSystemPort, folder: string): Promise<string> {
  const around = await bookAround(fs, folder);
  if (around) return around;
  const inside: string[] = [];
  for (const name of await fs.list(folder)) {
    if (await isBook(fs, joinPath(folder, name))) inside.push(name);
  }
  const [only, other] = inside;
  if (only && !other) return joinPath(folder, only);
  const found = other
    ? `dentro de «${folder}» hay ${inside.length} libros`
    : `«${folder || "/"}» no es la carpeta de un libro`;
  throw new Error(`${found}. Elige la del libro, que termina en «${PROJECT_FOLDER_EXTENSION}».`);
}

/** The book that a folder is, or lies in. */
export async function bookAround(fs: FileSystemPort, folder: string): Promise<string | null> {
  for (let path = joinPath(folder); path !== ""; path = path.slice(0, Math.max(0, path.lastIndexOf("/")))) {
    if (await isBook(fs, path)) return path;
  }
  return null;
}

/** One that lost its outline has its name still. Half of a book would pass for all of it. */
async function isBook(fs: FileSystemPort, path: string): Promise<boolean> {
  if (path.endsWith(DOWNLOAD_EXTENSION)) return false;
  const isNamedSo = path.endsWith(PROJECT_FOLDER_EXTENSION) && (await fs.isDirectory(path));
  return isNamedSo || fs.exists(projectPaths(path).manifest);
}
