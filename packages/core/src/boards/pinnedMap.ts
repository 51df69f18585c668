import { newId } from "../record/id";
import { append, changeById, removeById, withField } from "../record/itemList";
import { readItems } from "../record/readItems";
import { storedReader } from "../record/storedReader";
import { clamp01, clean, given, type Loose, link } from "../record/storedValues";
import type { Board } from "./board";

/** An image of the project with pins on it. */
export interface MapData {
  /** null until the author chooses an image. */
  readonly assetId: string | null;
  readonly pins: readonly MapPin[];
}

export interface MapPin {
  readonly id: string;
  /** Parts of the image's width and height from its top left corner, so the pin stays on its place at any size. */
  readonly x: number;
  readonly y: number;
  readonly label: string;
  /** The ficha of the place. */
  readonly nodeId?: string;
}

export const normalizeMapData = storedReader(
  (stored): MapData => ({
    assetId: link(stored.assetId) ?? null,
    pins: readItems(stored.pins, MAX_PINS, new Set(), cleanPin),
  }),
);

export function boardMap(board: Board): MapData {
  return normalizeMapData(board.data);
}

export function setMapImage(data: MapData, assetId: string | null): MapData {
  return withField(data, "assetId", assetId);
}

/** A full map comes back as it is. */
export function addPin(data: MapData, pin: Omit<MapPin, "id">, id = newId()): MapData {
  return withField(data, "pins", append(data.pins, cleanPin(pin, id), MAX_PINS));
}

/** A ficha set to null or "" is removed. */
export interface PinPatch {
  readonly label?: string;
  readonly nodeId?: string | null;
}

export function updatePin(data: MapData, id: string, patch: PinPatch): MapData {
  return changePin(data, id, patch);
}

export function movePin(data: MapData, id: string, x: number, y: number): MapData {
  return changePin(data, id, { x, y });
}

export function removePin(data: MapData, id: string): MapData {
  return withField(data, "pins", removeById(data.pins, id));
}

const MAX_PINS = 500;

function changePin(data: MapData, id: string, patch: Loose<MapPin>): MapData {
  const pins = changeById(data.pins, id, (pin) => cleanPin({ ...pin, ...given(patch) }, id));
  return withField(data, "pins", pins);
}

function cleanPin(pin: Loose<MapPin>, id: string): MapPin {
  const nodeId = link(pin.nodeId);
  return { id, x: clamp01(pin.x), y: clamp01(pin.y), label: clean(pin.label), ...(nodeId && { nodeId }) };
}
