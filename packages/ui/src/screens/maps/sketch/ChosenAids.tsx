import {
  markSize,
  type Point,
  type SketchData,
  type SketchLabel,
  type SketchRef,
  smoothPathD,
  straightPathD,
} from "@marlevo/core";
import { type Box, CORNERS, type DrawingView, type Handle, Handles } from "@marlevo/kit";
import { memo, type PointerEvent, useSyncExternalStore } from "react";
import { Corners } from "../desk/LineAids";

interface ChosenAidsProps {
  readonly data: SketchData;
  readonly chosen: SketchRef;
  readonly view: DrawingView;
  /** Without it only the frame or outline shows. */
  readonly canReshape: boolean;
  readonly onGrab: (ref: SketchRef, handle: Handle | "rot", press: PointerEvent) => void;
}

/** What shows on the drawing that a thing is chosen, and where the hand takes hold of it. */
export function ChosenAids({ data, chosen, view, canReshape, onGrab }: ChosenAidsProps) {
  const px = useSyncExternalStore(view.subscribe, () => view.unitsPerPx);
  if (chosen.type === "shape" || chosen.type === "path") {
    const line = data[chosen.type === "shape" ? "shapes" : "paths"].find(({ id }) => id === chosen.id);
    if (!line) return null;
    const closed = chosen.type === "shape";
    return (
      <>
        <Outline points={line.points} closed={closed} smooth={line.smooth} />
        {canReshape && <Corners points={line.points} closed={closed} px={px} />}
      </>
    );
  }
  const frame = frameOf(data, chosen, px);
  if (!frame) return null;
  const { box, angle, pivot } = frame;
  const handles = chosen.type === "image" ? undefined : CORNERS;
  return (
    <Handles
      box={box}
      angle={angle}
      pivot={pivot}
      {...(canReshape ? { turns: true, ...(handles && { handles }) } : { handles: [] })}
      onGrab={(handle, press) => onGrab(chosen, handle, press)}
    />
  );
}

interface OutlineProps {
  readonly points: readonly Point[];
  readonly closed: boolean;
  readonly smooth: boolean;
}

const Outline = memo(function Outline({ points, closed, smooth }: OutlineProps) {
  return <path className="mlv-aid mlv-aid--outline" d={(smooth ? smoothPathD : straightPathD)(points, closed)} />;
});

interface Frame {
  readonly box: Box;
  readonly angle: number;
  readonly pivot: Point;
}

function frameOf(data: SketchData, { type, id }: SketchRef, px: number): Frame | undefined {
  if (type === "image") {
    const image = data.images.find((each) => each.id === id);
    if (!image) return undefined;
    const { x, y, width, height, angle } = image;
    return { box: { x: x - width / 2, y: y - height / 2, width, height }, angle, pivot: [x, y] };
  }
  if (type === "mark") {
    const mark = data.marks.find((each) => each.id === id);
    if (!mark) return undefined;
    const { x, y, angle } = mark;
    const side = markSize(mark, data) + 12 * px;
    return { box: { x: x - side / 2, y: y - side + 6 * px, width: side, height: side }, angle, pivot: [x, y] };
  }
  const label = data.labels.find((each) => each.id === id);
  return label && frameOfText(label, label.fontSize * data.scales.text, px);
}

/** Estimated: the engine would have to lay the text out to know. */
function frameOfText({ x, y, text, spacing, angle }: SketchLabel, size: number, px: number): Frame {
  const width = text.length * (size * 0.55 + spacing) + 16 * px;
  const height = 1.3 * size + 8 * px;
  return { box: { x: x - width / 2, y: y - 0.65 * size - 4 * px, width, height }, angle, pivot: [x, y] };
}
