import type { LoadedImage } from "@marlevo/core";

/** More at once would only fill the memory, and the author's text would have to pass between them. */
const AT_ONCE = 3;

const waiting = new Set<() => Promise<void>>();
let underWay = 0;

/**
 * Reads a picture when its turn comes and gives it an address, or null when it can't be read. The result takes the address
 * back; called before its turn, nothing is read at all.
 */
export function showPicture(load: () => Promise<LoadedImage>, tell: (url: string | null) => void): () => void {
  let isWanted = true;
  let url = "";

  async function read(): Promise<void> {
    const picture = await load().catch(() => null);
    if (!isWanted) return;
    if (picture) url = URL.createObjectURL(blobOf(picture));
    tell(url || null);
  }

  waiting.add(read);
  readNext();
  return () => {
    isWanted = false;
    waiting.delete(read);
    URL.revokeObjectURL(url); // or every picture ever shown would stay in memory
  };
}

export function blobOf({ mime, bytes }: LoadedImage): Blob {
  return new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mime });
}

function readNext(): void {
  const [read] = waiting;
  if (!read || underWay === AT_ONCE) return;
  waiting.delete(read);
  underWay++;
  void read().finally(() => {
    underWay--;
    readNext();
  });
}
