import type { ProjectHost } from "../../host/projectHost";
import { blobOf } from "./showPicture";

export interface ImageSize {
  readonly width: number;
  readonly height: number;
}

/** How many pixels an image of the project has; a drawing has a size too. null when it can't be read. */
export async function loadImageSize(
  { loadImage }: Pick<ProjectHost, "loadImage">,
  id: string,
): Promise<ImageSize | null> {
  const image = new Image();
  try {
    image.src = URL.createObjectURL(blobOf(await loadImage(id)));
    await image.decode();
    return { width: image.naturalWidth || 1, height: image.naturalHeight || 1 };
  } catch {
    return null; // whoever asks goes on with a square, or says that the picture is missing
  } finally {
    URL.revokeObjectURL(image.src);
  }
}
