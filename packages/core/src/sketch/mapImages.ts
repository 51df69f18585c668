import { newId } from "../record/id";
import { append, changeById } from "../record/itemList";
import { readItems } from "../record/readItems";
import { clean, finite, given, type Loose } from "../record/storedValues";
import { clamp, clampX, clampY, round } from "./canvas";
import { within } from "./fieldRules";
import type { HandlePull } from "./handlePull";
import { placed } from "./placedItems";
import { slide } from "./pointMoves";
import { angleFromPointer, resizeBox } from "./rotatedBox";

/** A picture of the project placed on a drawn map or on a floor. Only its box is kept here; the picture is an asset. */
export interface MapImage {
  readonly id: string;
  readonly assetId: string;
  readonly name: string;
  /** The centre. */
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /** Whole degrees, 0 to 359. */
  readonly angle: number;
  readonly opacity: number;
}

export type MapImages = readonly MapImage[];
export type MapImagePatch = Partial<Omit<MapImage, "id" | "x" | "y">>;
export type NewMapImage = Pick<MapImage, "assetId" | "x" | "y"> & MapImagePatch;

export function normalizeMapImages(raw: unknown): MapImages {
  const read = placed((entry, id, x, y) => (isAssetId(entry.assetId) ? fix(entry, id, entry.assetId, x, y) : null));
  return readItems(raw, MAX_IMAGES, new Set(), read);
}

export function addMapImage(images: MapImages, input: NewMapImage, id = newId()): MapImages {
  if (!isAssetId(input.assetId)) return images;
  return append(images, fix(input, id, input.assetId, input.x, input.y), MAX_IMAGES);
}

export function updateMapImage(images: MapImages, id: string, patch: MapImagePatch): MapImages {
  return changeById(images, id, (image) => {
    const assetId = isAssetId(patch.assetId) ? patch.assetId : image.assetId;
    return fix({ ...image, ...given(patch) }, id, assetId, image.x, image.y);
  });
}

/** Only the centre has to stay on the sheet. */
export function moveMapImage(images: MapImages, id: string, dx: number, dy: number): MapImages {
  return changeById(images, id, (image) => slide(image, dx, dy));
}

/** Turns it, or moves the side or corner that is pulled; the opposite one stays where it is. */
export function pullMapImage(images: MapImages, id: string, { handle, to, shift }: HandlePull): MapImages {
  return changeById(images, id, (image) => {
    const change =
      handle === "rot"
        ? { angle: angleFromPointer([image.x, image.y], to, shift) }
        : resizeBox(image, handle, to, { keepRatio: !shift });
    const pulled = { ...image, ...change };
    return fix(pulled, id, image.assetId, pulled.x, pulled.y);
  });
}

/** A box as wide as asked for, with the picture's own proportions: the aspect is its width divided by its height. */
export function fitImageBox(width: number, aspect: number): { width: number; height: number } {
  const fitted = clamp(width, MIN_SIDE, MAX_SIDE);
  const ratio = Number.isFinite(aspect) && aspect > 0 ? aspect : 1;
  return { width: round(fitted, 2), height: round(clamp(fitted / ratio, MIN_SIDE, MAX_SIDE), 2) };
}

const MAX_IMAGES = 300;
const MIN_SIDE = 4;
const MAX_SIDE = 4000;

function fix(item: Loose<MapImage>, id: string, assetId: string, x: number, y: number): MapImage {
  return {
    id,
    assetId,
    name: clean(item.name),
    x: clampX(x),
    y: clampY(y),
    width: within(item.width, MIN_SIDE, MAX_SIDE, 240),
    height: within(item.height, MIN_SIDE, MAX_SIDE, 240),
    angle: ((round(finite(item.angle), 0) % 360) + 360) % 360,
    opacity: within(item.opacity, 0.05, 1, 1),
  };
}

/** A longer id is refused, not cut: it would name another picture. */
function isAssetId(value: unknown): value is string {
  return typeof value === "string" && value !== "" && value.length <= 80;
}
