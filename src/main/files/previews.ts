import { detectImageType, type FileSystemPort, joinPath, type LoadedImage, type ProjectService } from "@marlevo/core";
import { loadForScreen } from "./inScreenColours";

/** Gives a small copy of a project's picture. */
export type LoadPreview = (project: ProjectService["current"], id: string) => Promise<LoadedImage>;

/** So large is a picture of a list on a fine screen. */
const LONGEST_SIDE_PX = 640;
/** Such a file is small enough as it is. */
const SMALL_BYTES = 60_000;

/** The small copies lie in a folder of their own and belong to no book: one that is missing or damaged is made anew. */
export function createPreviews(fs: FileSystemPort, folder: string): LoadPreview {
  return async (project, id) => {
    const { size } = await project.store.loadAsset(id);
    if (size <= SMALL_BYTES) return loadForScreen(project, id);
    const file = joinPath(folder, `${id}.webp`);
    const kept = await fs.readBytes(file).catch(() => null);
    if (kept && detectImageType(kept)) return { mime: "image/webp", bytes: kept };

    const whole = await project.loadImage(id);
    const bytes = await shrink(whole.bytes).catch(() => null);
    if (!bytes) return whole; // of a damaged picture the window shows what it can
    await fs.writeBytesAtomic(file, bytes).catch(() => {}); // a full disk has more important things to keep
    return { mime: "image/webp", bytes };
  };
}

async function shrink(bytes: Uint8Array): Promise<Uint8Array> {
  const { default: sharp } = await import("sharp"); // the start need not wait for it
  return sharp(bytes, { failOn: "none" })
    .autoOrient()
    .resize(LONGEST_SIDE_PX, LONGEST_SIDE_PX, { fit: "inside", withoutEnlargement: true })
    .webp({ quality: 80 })
    .toBuffer();
}
