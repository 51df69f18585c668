/**
 * The only way in which the model reaches files. Paths have "/" on every system.
 * A missing file fails with the code "ENOENT", and with "EISDIR" whatever else is no file, as a pipe that would never end.
 */
export interface FileSystemPort {
  readText(path: string): Promise<string>;
  /** The file is seen old or new, never half-written, and once this completes it survives a power cut. */
  writeTextAtomic(path: string, text: string): Promise<FileVersion>;
  /**
   * The same for a file that several processes write, each in its turn. `check` runs when the turn has come: what it finds
   * on the disk stays so until the text is written, and when it fails nothing is.
   */
  writeTextInTurn(path: string, text: string, check: () => Promise<void>): Promise<FileVersion>;
  readBytes(path: string): Promise<Uint8Array>;
  writeBytesAtomic(path: string, bytes: Uint8Array): Promise<FileVersion>;
  /** null when there is no such file. */
  versionOf(path: string): Promise<FileVersion | null>;
  /** The same for all files in a folder, by name. However many there are, and however slow their disk is, nothing else waits for it. */
  versionsIn(directory: string): Promise<ReadonlyMap<string, FileVersion>>;
  exists(path: string): Promise<boolean>;
  /** Bare names, unsorted; empty when there is no such folder. */
  list(directory: string): Promise<readonly string[]>;
  /** The names of `list` that are neither files nor folders: symbolic links, pipes. */
  listSpecial(directory: string): Promise<readonly string[]>;
  ensureDir(directory: string): Promise<void>;
  /** Until the result is called, no operation makes this folder anew when it is gone: whatever needs it fails. */
  holdFolder(directory: string): () => void;
  /** Also a folder with all it holds; nothing happens when it is missing. */
  remove(path: string): Promise<void>;
  rename(from: string, to: string): Promise<void>;
  isDirectory(path: string): Promise<boolean>;
  /** Stays with a folder that is renamed, or moved on its disk; a copy has another one. null when there is none. */
  identityOf(directory: string): Promise<string | null>;
  /** Only ever makes a new file: where one is already, or a link to one, it fails. */
  copyFile(from: string, to: string): Promise<void>;
  /**
   * Gives a file that was written or flushed before a second name on its disk. Who replaces it under one name leaves the other.
   * Fails where the disk can't.
   */
  linkFile(from: string, to: string): Promise<void>;
  /** Once this completes, all that was copied into the folder survives a power cut, or its disk being pulled out. */
  flushAll(directory: string): Promise<void>;
}

/** Changes whenever anyone writes or replaces the file; says nothing about which version is newer. */
export type FileVersion = string;

export function isMissingFile(error: unknown): boolean {
  return codeOf(error) === "ENOENT";
}

export function codeOf(error: unknown): unknown {
  return error instanceof Error && "code" in error ? error.code : undefined;
}
