import { withField } from "../record/itemList";
import { type HandlePull, pullThing } from "./handlePull";
import { pullMapImage } from "./mapImages";
import { fromLocal } from "./rotatedBox";
import { updateLabel, updateMark } from "./sketchChanges";
import type { SketchData, SketchRef } from "./sketchData";
import type { SketchMark } from "./sketchItems";

// What the handles around a mark, a text or a picture do to it. Terrains and lines have none.

/** The side of a mark's icon at its plain size. */
export const MARK_BOX = 64;

export function markSize({ scale }: SketchMark, { scales }: SketchData): number {
  return MARK_BOX * scale * scales.marks;
}

export function transformItem(data: SketchData, { type, id }: SketchRef, pull: HandlePull): SketchData {
  if (type === "image") return withField(data, "images", pullMapImage(data.images, id, pull));
  if (type === "mark") {
    const mark = data.marks.find((each) => each.id === id);
    if (!mark) return data;
    // Its icon stands above its place.
    const middle = fromLocal([0, -markSize(mark, data) / 2], [mark.x, mark.y], mark.angle);
    const { angle, growth } = pullThing(mark, pull, middle);
    return updateMark(data, id, { angle, scale: mark.scale * growth });
  }
  const label = type === "label" ? data.labels.find((each) => each.id === id) : undefined;
  if (!label) return data;
  const { angle, growth } = pullThing(label, pull);
  return updateLabel(data, id, { angle, fontSize: label.fontSize * growth });
}
