export const FRAME_KINDS = ["text", "image", "shape", "line"] as const;
export const FRAME_ALIGNS = ["left", "center", "right"] as const;
/** Whether the book's text runs over a picture, around it, or stops above it and goes on below. */
export const IMAGE_WRAPS = ["none", "around", "jump"] as const;
/** "back" draws a picture under everything else on its page. */
export const IMAGE_LAYERS = ["front", "back"] as const;

/** The least width and height. */
export const MIN_FRAME_MM = 1;

/** A box on a page or a master, in millimetres. A field that means nothing for it is absent. */
export interface LayoutFrame {
  readonly id: string;
  readonly kind: (typeof FRAME_KINDS)[number];
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /** The book's text flows through the frames that have it. */
  readonly storyId?: string;
  /** The style of the frame's own text. */
  readonly paragraphStyleId?: string;
  readonly text?: string;
  readonly align?: (typeof FRAME_ALIGNS)[number];
  /** Shows the number of the page it stands on. */
  readonly autoPageNumber?: boolean;
  readonly locked?: boolean;
  /** On a page, with the id of a frame of its master, it takes that frame off the page. */
  readonly hidden?: boolean;
  readonly imageAssetId?: string;
  readonly imageCrop?: ImageCrop;
  readonly wrap?: (typeof IMAGE_WRAPS)[number];
  readonly layer?: (typeof IMAGE_LAYERS)[number];
}

/** The part of a picture that shows, in fractions of the whole. */
export interface ImageCrop {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
