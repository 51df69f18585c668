import { randomUUID } from "node:crypto";
import { promisify } from "node:util";
import { deflate, inflate } from "node:zlib";

/** Pages that came ahead of their PDF. They wait packed, a tenth as large. */
export interface SentPages {
  /** Gives the name under which the PDF asks for them. */
  keep(markup: string): Promise<string>;
  /** Each stretch is read only when its turn comes. */
  find(names: readonly string[]): readonly ReadPages[];
  clear(): void;
}

export type ReadPages = () => Promise<string>;

export function createSentPages(): SentPages {
  const kept = new Map<string, Uint8Array>();
  return {
    async keep(markup) {
      const name = randomUUID();
      kept.set(name, await promisify<string, Buffer>(deflate)(markup));
      return name;
    },
    find: (names) =>
      names.map((name) => {
        const packed = kept.get(name);
        if (!packed) throw new Error("Faltan páginas del libro. Vuelve a exportarlo.");
        return async () => (await promisify<Uint8Array, Buffer>(inflate)(packed)).toString("utf8");
      }),
    clear: () => kept.clear(),
  };
}
