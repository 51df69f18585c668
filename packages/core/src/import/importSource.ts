/** A folder of manuscripts, read only. */
export interface ImportSource {
  list(directory: string): Promise<readonly ImportSourceEntry[]>;
  readFile(path: string): Promise<Uint8Array>;
}

export interface ImportSourceEntry {
  readonly name: string;
  /** Links and whatever else is neither file nor folder are "other". */
  readonly kind: "file" | "directory" | "other";
  /** 0 for anything but a file. */
  readonly size: number;
  readonly mtimeMs: number;
}
