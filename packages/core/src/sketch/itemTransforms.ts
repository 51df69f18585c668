import type { Point } from "./canvas";
import { distance } from "./geometry";
import type { MapImage } from "./mapImages";
import { angleFromPointer, fromLocal, type ResizeHandle, resizeBox } from "./rotatedBox";
import { updateImage, updateLabel, updateMark } from "./sketchChanges";
import type { SketchData, SketchRef } from "./sketchData";
import type { SketchMark } from "./sketchItems";
import { moveItem } from "./sketchMoves";

// What the handles around a mark, a text or a picture do to it. Terrains and lines have none.

/** The side of a mark's icon at its plain size. */
export const MARK_BOX = 64;

export function markSize({ scale }: SketchMark, { scales }: SketchData): number {
  return MARK_BOX * scale * scales.marks;
}

/** A handle on its way, always reckoned from the thing as it was when it was pressed. */
export interface HandlePull {
  readonly handle: ResizeHandle | "rot";
  readonly from: Point;
  readonly to: Point;
  /** Turns in steps, and lets the proportions of a picture go. */
  readonly shift: boolean;
}

export function transformItem(data: SketchData, { type, id }: SketchRef, pull: HandlePull): SketchData {
  switch (type) {
    case "mark": {
      const mark = data.marks.find((each) => each.id === id);
      return mark ? updateMark(data, id, pullMark(mark, markSize(mark, data), pull)) : data;
    }
    case "label": {
      const label = data.labels.find((each) => each.id === id);
      if (!label) return data;
      const centre: Point = [label.x, label.y];
      if (pull.handle === "rot") return updateLabel(data, id, { angle: angleFromPointer(centre, pull.to, pull.shift) });
      return updateLabel(data, id, { fontSize: label.fontSize * growth(centre, pull) });
    }
    case "image": {
      const image = data.images.find((each) => each.id === id);
      return image ? pullImage(data, image, pull) : data;
    }
    default:
      return data;
  }
}

/** It turns about its place, but grows from the middle of its icon, which stands above. */
function pullMark(mark: SketchMark, size: number, pull: HandlePull): Partial<SketchMark> {
  const place: Point = [mark.x, mark.y];
  if (pull.handle === "rot") return { angle: angleFromPointer(place, pull.to, pull.shift) };
  return { scale: mark.scale * growth(fromLocal([0, -size / 2], place, mark.angle), pull) };
}

function pullImage(data: SketchData, image: MapImage, { handle, to, shift }: HandlePull): SketchData {
  if (handle === "rot") return updateImage(data, image.id, { angle: angleFromPointer([image.x, image.y], to, shift) });
  const { x, y, width, height } = resizeBox(image, handle, to, { keepRatio: !shift });
  const resized = updateImage(data, image.id, { width, height });
  return moveItem(resized, { type: "image", id: image.id }, x - image.x, y - image.y);
}

function growth(centre: Point, { from, to }: HandlePull): number {
  return distance(to, centre) / Math.max(1e-6, distance(from, centre));
}
