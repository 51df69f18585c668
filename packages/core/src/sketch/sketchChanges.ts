import { keepIfSame } from "../record/isSame";
import { changeById, removeById, withField } from "../record/itemList";
import { given } from "../record/storedValues";
import { color, fontName, oneOf, within } from "./fieldRules";
import { type MapImagePatch, updateMapImage } from "./mapImages";
import { LABEL_FONT_SIZE, LABEL_SIZES, SHAPE_TEXTURES } from "./mapKinds";
import { cleanBands, cleanScales, cleanWidth, type MapScales, type SketchData, type SketchRef } from "./sketchData";
import {
  fixLabel,
  fixMark,
  fixPath,
  fixShape,
  type SketchLabel,
  type SketchMark,
  type SketchPath,
  type SketchShape,
} from "./sketchItems";

// How the things of a drawn map look. No patch moves a thing or touches its points,
// and an unknown id gives back the very same map.

export type ShapePatch = Partial<Omit<SketchShape, "id" | "points">>;

export function updateShape(data: SketchData, id: string, patch: ShapePatch): SketchData {
  const shapes = changeById(data.shapes, id, (shape) => {
    const ownColor = color(patch.color, shape.color);
    return fixShape({ ...shape, ...given(patch), color: ownColor }, id, shape.points);
  });
  return withField(data, "shapes", shapes);
}

export type PathPatch = Partial<Omit<SketchPath, "id" | "points">>;

export function updatePath(data: SketchData, id: string, patch: PathPatch): SketchData {
  const paths = changeById(data.paths, id, (path) => fixPath({ ...path, ...given(patch) }, id, path.points));
  return withField(data, "paths", paths);
}

/** A link set to null or "" is removed. */
export type MarkPatch = Partial<
  Omit<SketchMark, "id" | "x" | "y" | "nodeId" | "mapId"> & {
    readonly nodeId: string | null;
    readonly mapId: string | null;
  }
>;

export function updateMark(data: SketchData, id: string, patch: MarkPatch): SketchData {
  const marks = changeById(data.marks, id, (mark) => fixMark({ ...mark, ...given(patch) }, id, mark.x, mark.y));
  return withField(data, "marks", marks);
}

export type LabelPatch = Partial<Omit<SketchLabel, "id" | "x" | "y">>;

/** A new size brings its own font size, unless the patch names one. */
export function updateLabel(data: SketchData, id: string, patch: LabelPatch): SketchData {
  const labels = changeById(data.labels, id, (label) => {
    const sized = patch.size && { fontSize: LABEL_FONT_SIZE[oneOf(patch.size, LABEL_SIZES, label.size)] };
    return fixLabel({ ...label, ...sized, ...given(patch) }, id, label.x, label.y);
  });
  return withField(data, "labels", labels);
}

export function updateImage(data: SketchData, id: string, patch: MapImagePatch): SketchData {
  return withField(data, "images", updateMapImage(data.images, id, patch));
}

export function setSea(data: SketchData, value: string): SketchData {
  return withField(data, "sea", color(value, data.sea));
}

export type MapOptions = Partial<
  Pick<SketchData, "seaTexture" | "seaTextureStrength" | "coastBands" | "widthMeters" | "font"> & {
    readonly scales: Partial<MapScales>;
  }
>;

/** A value that doesn't fit leaves its option as it was. */
export function setMapOptions(data: SketchData, patch: MapOptions): SketchData {
  return keepIfSame(data, {
    ...data,
    seaTexture: oneOf(patch.seaTexture, SHAPE_TEXTURES, data.seaTexture),
    seaTextureStrength: within(patch.seaTextureStrength, 0, 1, data.seaTextureStrength),
    coastBands: cleanBands(patch.coastBands, data.coastBands),
    widthMeters: cleanWidth(patch.widthMeters, data.widthMeters),
    scales: cleanScales(patch.scales, data.scales),
    font: patch.font === undefined ? data.font : fontName(patch.font),
  });
}

/** Swaps the source and the mouth of a river. */
export function reversePath(data: SketchData, id: string): SketchData {
  const paths = changeById(data.paths, id, (path) => ({ ...path, points: path.points.toReversed() }));
  return withField(data, "paths", paths);
}

/** The front is the end of the list, which is drawn last. */
export function reorderShape(data: SketchData, id: string, where: "front" | "back"): SketchData {
  const shape = data.shapes.find((other) => other.id === id);
  if (!shape) return data;
  const others = removeById(data.shapes, id);
  return keepIfSame(data, { ...data, shapes: where === "front" ? [...others, shape] : [shape, ...others] });
}

export function removeItem(data: SketchData, ref: SketchRef): SketchData {
  const key = LISTS[ref.type];
  const list: readonly { readonly id: string }[] = data[key];
  const rest = removeById(list, ref.id);
  return rest === list ? data : { ...data, [key]: rest };
}

/** The same map with nothing else on it. */
export function onlyItem(data: SketchData, ref: SketchRef): SketchData {
  const list: readonly { readonly id: string }[] = data[LISTS[ref.type]];
  const bare = { ...data, shapes: [], paths: [], marks: [], images: [], labels: [] };
  return { ...bare, [LISTS[ref.type]]: list.filter(({ id }) => id === ref.id) };
}

const LISTS = { shape: "shapes", path: "paths", mark: "marks", image: "images", label: "labels" } as const;

/** The size of a map in the list of boards. Its floor plan doesn't count. */
export function sketchCount(data: SketchData): number {
  return Object.values(LISTS).reduce((sum, list) => sum + data[list].length, 0);
}
