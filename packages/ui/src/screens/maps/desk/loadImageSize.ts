import type { ProjectHost } from "../../../host/projectHost";

export interface ImageSize {
  readonly width: number;
  readonly height: number;
}

/** How many pixels an image of the project has. null when it can't be read. */
export async function loadImageSize(
  { loadImage }: Pick<ProjectHost, "loadImage">,
  id: string,
): Promise<ImageSize | null> {
  let url = "";
  try {
    const { mime, bytes } = await loadImage(id);
    url = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mime }));
    const image = new Image();
    image.src = url;
    await image.decode();
    return { width: image.naturalWidth || 1, height: image.naturalHeight || 1 };
  } catch {
    return null; // whoever asks goes on with a square
  } finally {
    URL.revokeObjectURL(url);
  }
}
