import { type FileSystemPort, reasonOf } from "@marlevo/core";

/** For what is made already: now only the place that the author chose can be at fault. */
export async function putFile(files: FileSystemPort, path: string, bytes: Uint8Array): Promise<void> {
  try {
    await files.writeBytesAtomic(path, bytes);
  } catch (cause) {
    throw new Error(`${reasonOf(cause)}. Elige otro lugar y vuelve a intentarlo.`, { cause });
  }
}
