import type { FileSystemPort, FileVersion } from "./fileSystemPort";

type Operation = "read" | "write" | "remove" | "rename" | "copy" | "link";

/** A disk in memory for tests. It keeps the promises of a real one, and breaks them on demand. */
export class MemoryFiles implements FileSystemPort {
  /** Gives the system's error code with which an operation on a path is to fail. */
  fails: (operation: Operation, path: string) => string | false | undefined = () => undefined;

  private files = new Map<string, { readonly bytes: Uint8Array; readonly version: FileVersion }>();
  /** Each with its identity. */
  private folders = new Map<string, string>([["", ""]]);
  private readonly held = new Set<string>();
  private writes = 0;
  /** Copies that the system has not brought to the disk yet. */
  private unflushed = new Set<FileVersion>();

  async readBytes(path: string): Promise<Uint8Array> {
    this.failOnDemand("read", path);
    const file = this.files.get(path);
    if (!file) throw systemError("ENOENT", path);
    return file.bytes;
  }

  async readText(path: string): Promise<string> {
    return new TextDecoder("utf-8", { ignoreBOM: true }).decode(await this.readBytes(path));
  }

  async writeBytesAtomic(path: string, bytes: Uint8Array): Promise<FileVersion> {
    this.failOnDemand("write", path);
    const version = String(++this.writes);
    await this.ensureDir(parentOf(path));
    this.files.set(path, { bytes, version });
    return version;
  }

  async writeTextAtomic(path: string, text: string): Promise<FileVersion> {
    return this.writeBytesAtomic(path, new TextEncoder().encode(text));
  }

  async writeTextInTurn(path: string, text: string, check: () => Promise<void>): Promise<FileVersion> {
    await check();
    return this.writeTextAtomic(path, text);
  }

  async versionOf(path: string): Promise<FileVersion | null> {
    return this.files.get(path)?.version ?? null;
  }

  async versionsIn(directory: string): Promise<ReadonlyMap<string, FileVersion>> {
    const inside = Array.from(this.files).filter(([path]) => parentOf(path) === directory);
    return new Map(inside.map(([path, { version }]) => [path.slice(directory.length + 1), version]));
  }

  async exists(path: string): Promise<boolean> {
    return this.files.has(path) || this.folders.has(path);
  }

  async list(directory: string): Promise<readonly string[]> {
    const inside = [...this.files.keys(), ...this.folders.keys()].filter(
      (path) => parentOf(path) === directory && path !== "",
    );
    return inside.map((path) => path.slice(directory.length + 1));
  }

  async listSpecial(): Promise<readonly string[]> {
    return [];
  }

  async ensureDir(directory: string): Promise<void> {
    const missing: string[] = [];
    for (let folder = directory; !this.folders.has(folder); folder = parentOf(folder)) missing.push(folder);
    const gone = missing.find((folder) => this.held.has(folder));
    if (gone) throw systemError("ENOENT", gone);
    for (const folder of missing) this.folders.set(folder, String(++this.writes));
  }

  holdFolder(directory: string): () => void {
    this.held.add(directory);
    return () => void this.held.delete(directory);
  }

  async remove(path: string): Promise<void> {
    this.failOnDemand("remove", path);
    for (const held of [this.files, this.folders]) {
      for (const other of held.keys()) if (other === path || other.startsWith(`${path}/`)) held.delete(other);
    }
  }

  async rename(from: string, to: string): Promise<void> {
    this.failOnDemand("rename", from);
    if (!(await this.exists(from))) throw systemError("ENOENT", from);
    await this.ensureDir(parentOf(to));
    this.files.delete(to);
    const moved = (path: string) =>
      path === from || path.startsWith(`${from}/`) ? to + path.slice(from.length) : path;
    this.files = new Map(Array.from(this.files, ([path, file]) => [moved(path), file]));
    this.folders = new Map(Array.from(this.folders, ([path, identity]) => [moved(path), identity]));
  }

  async isDirectory(path: string): Promise<boolean> {
    return this.folders.has(path);
  }

  async identityOf(directory: string): Promise<string | null> {
    return this.folders.get(directory) ?? null;
  }

  async copyFile(from: string, to: string): Promise<void> {
    this.failOnDemand("copy", to);
    if (await this.exists(to)) throw systemError("EEXIST", to);
    this.unflushed.add(await this.writeBytesAtomic(to, await this.readBytes(from)));
  }

  async linkFile(from: string, to: string): Promise<void> {
    this.failOnDemand("link", to);
    const file = this.files.get(from);
    if (!file) throw systemError("ENOENT", from);
    await this.ensureDir(parentOf(to));
    this.files.set(to, file);
  }

  async flushAll(directory: string): Promise<void> {
    for (const [path, { version }] of this.files) if (path.startsWith(`${directory}/`)) this.unflushed.delete(version);
  }

  /** What was only copied keeps its name and loses its content. */
  cutPower(): void {
    for (const [path, { version }] of this.files) {
      if (this.unflushed.has(version)) this.files.set(path, { bytes: new Uint8Array(), version });
    }
  }

  private failOnDemand(operation: Operation, path: string): void {
    const code = this.fails(operation, path);
    if (code) throw systemError(code, path);
  }
}

function systemError(code: string, path: string): Error {
  return Object.assign(new Error(`${code}: ${path}`), { code });
}

function parentOf(path: string): string {
  return path.slice(0, Math.max(0, path.lastIndexOf("/")));
}
