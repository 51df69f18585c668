import { inFileOrder } from "../store/fileQueue";
import type { FileSystemPort } from "../store/fileSystemPort";
import { joinPath } from "../store/joinPath";
import type { WritingPlace } from "../store/session";
import { toFileText } from "../store/storedJson";

/** Where the author last wrote in each project, a small file for each. The window's own storage may be a minute behind after a crash. */
export function createLastPlaces(fs: FileSystemPort, folder: string) {
  const fileOf = (projectId: string) => joinPath(folder, `${projectId}.json`);
  return {
    async keep(projectId: string, place: WritingPlace): Promise<void> {
      if (!isPlace(place)) throw new TypeError("Lugar inválido");
      const { nodeId, block, offset, at } = place;
      const file = fileOf(projectId);
      await inFileOrder(file, () => fs.writeTextAtomic(file, toFileText({ nodeId, block, offset, at })));
    },
    async read(projectId: string): Promise<WritingPlace | null> {
      try {
        const place: unknown = JSON.parse(await fs.readText(fileOf(projectId)));
        return isPlace(place) ? place : null;
      } catch {
        return null; // none yet, or none that can be read: the window has its own
      }
    },
  };
}

export type LastPlaces = ReturnType<typeof createLastPlaces>;

function isPlace(value: unknown): value is WritingPlace {
  const { nodeId, block, offset, at } = (value ?? {}) as Partial<Record<keyof WritingPlace, unknown>>;
  return typeof nodeId === "string" && [block, offset, at].every((n) => Number.isInteger(n) && (n as number) >= 0);
}
