import { readFile, stat } from "node:fs/promises";
import { basename } from "node:path";
import { type AssetIntakeResult, type AssetRecord, MAX_IMAGE_BYTES, reasonOf } from "@marlevo/core";

export interface ImageSink {
  addImage(name: string, bytes: Uint8Array): Promise<AssetRecord>;
}

/** Brings in the files that the author picked, one by one; a bad one does not stop the others. */
export async function importImageFiles(sink: ImageSink, paths: readonly string[]): Promise<AssetIntakeResult> {
  const added: AssetRecord[] = [];
  const failed: AssetIntakeResult["failed"][number][] = [];
  for (const path of paths) {
    const name = basename(path);
    try {
      added.push(await sink.addImage(name, await readImage(path)));
    } catch (error) {
      failed.push({ name, reason: reasonOf(error) });
    }
  }
  return { added, failed };
}

async function readImage(path: string): Promise<Uint8Array> {
  const status = await stat(path);
  if (!status.isFile()) throw new Error("no es un archivo.");
  if (status.size > MAX_IMAGE_BYTES) {
    throw new Error(`pesa ${Math.round(status.size / 1_048_576)} MB; el máximo es 20 MB.`);
  }
  return readFile(path);
}
