/*
 * Checks unknown values against the shape of a layout and gathers what is wrong as messages with a
 * path. Small checks are combined into larger ones, from sizes and frames up to the bundle, and
 * each takes a value and its path and returns a list of faults, empty when there are none. The
 * validators for one document or one page hand those faults to the caller, while the bundle guard
 * only answers yes or no and adds stricter limits. The combined checks are constants built on
 * loading, so each must stand below the constants it uses; the function declarations may stand
 * anywhere.
 */
import { isFiniteNumber, isRec, isText, type Test } from "../record/storedValues";
import {
  atLeast,
  both,
  type Check,
  countFrom1,
  entries,
  fields,
  flag,
  ifGiven,
  isFlag,
  isOneOf,
  must,
  notNegative,
  number,
  optional,
  positive,
  text,
} from "./faults";
import { type LayoutBundle, type LayoutDocument, type LayoutPage, PAGE_SIDE_MM } from "./layoutBundle";
import { FRAME_ALIGNS, FRAME_KINDS, IMAGE_LAYERS, IMAGE_WRAPS, MIN_FRAME_MM } from "./layoutFrame";
import { RANGES } from "./layoutStyles";

/** The value as it came, or all that is wrong with it. */
export type Validation<T> =
  { readonly ok: true; readonly value: T } | { readonly ok: false; readonly errors: readonly [string, ...string[]] };

/**
 * Looser than `isLayoutBundle`: a default page size of 5 by 5 mm passes here, because only the
 * bundle applies `PAGE_SIDE_MM`.
 */
export function validateLayoutDocument(value: unknown): Validation<LayoutDocument> {
  return validate(value, layoutDocument);
}

/**
 * A frame 0.5 mm wide passes here, since its width only has to be positive, but a bundle that
 * holds it is refused for being under `MIN_FRAME_MM`.
 */
export function validatePage(value: unknown): Validation<LayoutPage> {
  return validate(value, page);
}

/** Whether a stored layout can be drawn, and changed and saved again. */
export function isLayoutBundle(value: unknown): value is LayoutBundle {
  return bundle(value, "$").length === 0;
}

function validate<T>(value: unknown, check: Check): Validation<T> {
  // Taking the first fault apart proves to the compiler that `errors` is not empty. On success the
  // same object goes back, not a copy, with any extra fields it has.
  const [first, ...others] = check(value, "$");
  return first === undefined ? { ok: true, value: value as T } : { ok: false, errors: [first, ...others] };
}

const size = fields({ width: positive, height: positive }, "un objeto { width, height }");

const edges = fields(
  { top: notNegative, bottom: notNegative, inside: notNegative, outside: notNegative },
  "un objeto { top, bottom, inside, outside }",
);

const stamp = {
  id: text,
  rev: must((value) => Number.isInteger(value) && Number(value) >= 0, "debe ser un entero de 0 o más"),
  updatedAt: text,
  deletedAt: must((value) => value === undefined || value === null || isText(value), "debe ser texto, null o faltar"),
};

/**
 * One entry that is not text gives a single fault for the whole list. Otherwise each bad entry is
 * reported at its index: ["A", "", "A"] gives an empty ID at 1 and a repeated one at 2. Empty IDs
 * never enter the set, so two of them are both called empty, not repeated.
 */
const ids: Check = (value, path) => {
  if (!Array.isArray(value) || !value.every(isText)) return [`${path}: debe ser una lista de IDs (texto)`];
  const met = new Set<string>();
  return value.flatMap((id, index) => {
    if (id === "") return [`${path}[${index}]: ID vacío`];
    const isRepeated = met.has(id);
    met.add(id);
    return isRepeated ? [`${path}[${index}]: ID repetido «${id}»`] : [];
  });
};

const layoutDocument = fields({
  ...stamp,
  // `JSON.stringify` keeps the quotes, so the text "1" can be told from the number 1. It returns
  // undefined for undefined, hence the fallback.
  schemaVersion: (value, path) =>
    value === 1 ? [] : [`${path}: se esperaba 1 y llegó ${JSON.stringify(value) ?? "undefined"}`],
  units: must(isOneOf(["mm", "cm", "pt", "px"]), "debe ser mm, cm, pt o px"),
  defaultPageSize: size,
  bleed: edges,
  facingPages: flag,
  pageOrder: ids,
  masterOrder: ids,
});

/**
 * `x` and `y` may be negative, because a frame can reach into the bleed; only width and height
 * must be positive.
 */
const frameFields = fields({
  id: text,
  kind: must(isOneOf(FRAME_KINDS), `debe ser uno de ${FRAME_KINDS.join(", ")}`),
  x: number,
  y: number,
  width: positive,
  height: positive,
  layerId: optional(isText, "texto"),
  storyId: optional(isText, "texto"),
  paragraphStyleId: optional(isText, "texto"),
  imageAssetId: optional(isText, "texto"),
  imageCrop: optional(isCrop, "un recorte {x, y, width, height} entre 0 y 1"),
  locked: optional(isFlag, "verdadero o falso"),
  autoPageNumber: optional(isFlag, "verdadero o falso"),
  hidden: optional(isFlag, "verdadero o falso"),
  text: optional(isText, "texto"),
  align: optional(isOneOf(FRAME_ALIGNS), "left, center o right"),
  nextFrameId: optional((value) => value === null || isText(value), "texto o null"),
  wrap: optional(isOneOf(IMAGE_WRAPS), "none, around o jump"),
  layer: optional(isOneOf(IMAGE_LAYERS), "front o back"),
});

/**
 * A link to itself depends on two fields, so it can't be part of the field checks. Without the
 * test that `id` is text, a frame lacking both `id` and `nextFrameId` would count as linked to
 * itself, as undefined equals undefined.
 */
const frame: Check = (value, path) => {
  const linksToItself = isRec(value) && isText(value.id) && value.nextFrameId === value.id;
  return [
    ...frameFields(value, path),
    ...(linksToItself ? [`${path}.nextFrameId: un marco no puede enlazarse a sí mismo`] : []),
  ];
};

const guide = fields({
  id: text,
  orientation: must(isOneOf(["horizontal", "vertical"]), "debe ser horizontal o vertical"),
  position: number,
});

const note = fields({
  id: text,
  x: number,
  y: number,
  text: must(isText, "debe ser un texto"),
  resolved: flag,
  createdAt: text,
});

const page = fields({
  ...stamp,
  size: ifGiven(size),
  margins: edges,
  columns: fields({ count: countFrom1, gutter: notNegative }, "un objeto { count, gutter }"),
  masterId: optional((value) => value === null || isText(value), "texto o null"),
  frames: entries(frame, "una lista de marcos", (id) => `ID de marco repetido «${id}»`),
  guides: entries(guide, "una lista de guías"),
  notes: ifGiven(entries(note, "una lista de notas", (id) => `repetido («${id}»)`)),
});

/** Of lines without height, or letters larger than any page, a book would have pages without end. */
function isInRange(key: "fontSize" | "lineHeight"): Test {
  // Both ends are allowed: a font size of 4 or 200 points passes, 3.9 does not.
  const [least, most] = RANGES[key];
  return (value) => isFiniteNumber(value) && value >= least && value <= most;
}

/**
 * Serves paragraph and character styles alike; a character style has no line height, which is
 * optional here. Other numbers of a style, such as tracking, are not looked at.
 */
const styles = entries(
  fields({
    id: text,
    name: must(isText, "debe ser un texto"),
    fontFamily: optional(isText, "texto"),
    fontSize: optional(isInRange("fontSize"), "un tamaño de letra"),
    lineHeight: optional(isInRange("lineHeight"), "un alto de línea"),
  }),
  "una lista de estilos",
);

// What nobody can ask for in the window, and what would have pages without end.
const pageSize = must(
  (size) => isRec(size) && isPageSide(size.width) && isPageSide(size.height),
  `debe medir de ${PAGE_SIDE_MM.least} a ${PAGE_SIDE_MM.most} mm por lado`,
);
const frames = entries(
  both(frame, fields({ width: atLeast(MIN_FRAME_MM), height: atLeast(MIN_FRAME_MM) })),
  "una lista de marcos",
);

/**
 * Puts the stricter limits on top of the checks for a document and a page. Of `semanticMap` no
 * entry is checked, so a style ID in it may name a style that doesn't exist.
 */
const bundle = fields({
  document: both(layoutDocument, fields({ defaultPageSize: pageSize })),
  pages: entries(both(page, fields({ frames })), "una lista de páginas"),
  masters: entries(
    fields({ id: text, name: must(isText, "debe ser un texto"), frames, leftFrames: ifGiven(frames) }),
    "una lista de páginas madre",
  ),
  styles: fields({ paragraphStyles: styles, characterStyles: styles, semanticMap: fields({}) }),
});

function isPageSide(mm: unknown): boolean {
  return isFiniteNumber(mm) && mm >= PAGE_SIDE_MM.least && mm <= PAGE_SIDE_MM.most;
}

/**
 * Each axis is judged on its own: x with width, y with height.
 */
function isCrop(value: unknown): boolean {
  return isRec(value) && isPart(value.x, value.width) && isPart(value.y, value.height);
}

function isPart(start: unknown, length: unknown): boolean {
  if (!isFiniteNumber(start) || !isFiniteNumber(length)) return false;
  // The small excess leaves room for rounded fractions: 0.33334 + 0.66667 = 1.00001 passes, 0.5 +
  // 0.6 = 1.1 does not. A part without length is refused.
  return start >= 0 && length > 0 && start + length <= 1.0001;
}
