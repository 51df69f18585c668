import type { LocalFolderStore } from "@marlevo/core";

const PICTURE_BYTES = 300_000;
/** 1024 pixels wide and high. Nobody looks at the rest. */
const PNG_HEAD = [
  0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52, 0, 0, 4, 0, 0, 0, 4, 0,
];

export async function plantPictures(store: LocalFolderStore, count: number): Promise<void> {
  for (let i = 0; i < count; i++) {
    const bytes = new Uint8Array(PICTURE_BYTES).fill(i);
    bytes.set(PNG_HEAD);
    await store.createAsset(`lámina ${i}.png`, bytes);
  }
}
