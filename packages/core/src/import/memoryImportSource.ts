import { joinPath } from "../store/joinPath";
import type { MemoryFiles } from "../store/memoryFiles";
import type { ImportSource } from "./importSource";

/** For tests: the author's manuscripts lie on the same disk in memory as the project. */
export function memoryImportSource(files: MemoryFiles): ImportSource {
  return {
    async list(directory) {
      if (!(await files.isDirectory(directory))) throw new Error("No es una carpeta.");
      const names = await files.list(directory);
      return Promise.all(
        names.map(async (name) => {
          const path = joinPath(directory, name);
          if (await files.isDirectory(path)) return { name, kind: "directory", size: 0, mtimeMs: 0 };
          const bytes = await files.readBytes(path).catch(() => []);
          return { name, kind: "file", size: bytes.length, mtimeMs: 1 };
        }),
      );
    },
    readFile: (path) => files.readBytes(path),
  };
}
