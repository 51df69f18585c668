/**
 * The only way in which the model reaches files. Paths have "/" on every system.
 * An atomic write is seen whole or not at all, also after a power cut.
 */
export interface FileSystemPort {
  readText(path: string): Promise<string>;
  writeTextAtomic(path: string, text: string): Promise<void>;
  readBytes(path: string): Promise<Uint8Array>;
  writeBytesAtomic(path: string, bytes: Uint8Array): Promise<void>;
  exists(path: string): Promise<boolean>;
  /** Bare names, unsorted; empty when there is no such folder. */
  list(directory: string): Promise<readonly string[]>;
  ensureDir(directory: string): Promise<void>;
  /** Also a folder with all it holds; nothing happens when it is missing. */
  remove(path: string): Promise<void>;
  rename(from: string, to: string): Promise<void>;
  isDirectory(path: string): Promise<boolean>;
  copyFile(from: string, to: string): Promise<void>;
}
