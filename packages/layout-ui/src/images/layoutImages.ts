import type { ImageSize } from "@marlevo/layout-engine";

interface LayoutImage {
  readonly id: string;
  readonly name: string;
}

/** The pictures of the project, as far as a layout needs them. */
export interface LayoutImages {
  readonly assets: readonly LayoutImage[];
  /** The address of a picture on the pages; null until it is there. */
  readonly urlOf: (id: string) => string | null;
  /** In pixels; null when the picture can't be read. */
  readonly sizeOf: (id: string) => Promise<ImageSize | null>;
  /** Lets the author choose files. */
  readonly add: () => Promise<readonly LayoutImage[]>;
}
