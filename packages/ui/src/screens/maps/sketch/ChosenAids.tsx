/*
 * Draws the marks of a choice over the map, in one of two ways. Terrains and lines get their own
 * outline traced, with their corner points on top; images, marks and labels get a turned box from
 * frameOf, which Handles draws and whose presses go out through onGrab. Margins are given in
 * pixels and multiplied by the map units per pixel, so they look equally wide at every zoom. A
 * choice whose thing is no longer in the data draws nothing.
 */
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
import { type PointerEvent, useSyncExternalStore } from "react";
import { Corners } from "../desk/LineAids";
import { terrainPath } from "./drawing/terrainPath";

interface ChosenAidsProps {
  readonly data: SketchData;
  readonly chosen: SketchRef;
  readonly view: DrawingView;
  /** Without it only the frame or outline shows. */
  readonly canReshape: boolean;
  /**
   * Gets the chosen thing along with the handle, so one callback serves images, marks and labels
   * alike.
   */
  readonly onGrab: (ref: SketchRef, handle: Handle | "rot", press: PointerEvent) => void;
}

/** What shows on the drawing that a thing is chosen, and where the hand takes hold of it. */
export function ChosenAids({ data, chosen, view, canReshape, onGrab }: ChosenAidsProps) {
  // Read through a subscription because the view changes outside React's state: without it the
  // margins and corners would keep the size of an earlier zoom until something else rendered.
  const px = useSyncExternalStore(view.subscribe, () => view.unitsPerPx);
  if (chosen.type === "shape") {
    const shape = data.shapes.find(({ id }) => id === chosen.id);
    return (
      shape && (
        <>
          <path className="mlv-aid mlv-aid--outline" d={terrainPath(shape, shape.rough, shape.id)} />
          {canReshape && <Corners points={shape.points} closed px={px} />}
        </>
      )
    );
  }
  if (chosen.type === "path") {
    const path = data.paths.find(({ id }) => id === chosen.id);
    return (
      path && (
        <>
          <path
            className="mlv-aid mlv-aid--outline"
            d={(path.smooth ? smoothPathD : straightPathD)(path.points, false)}
          />
          {canReshape && <Corners points={path.points} closed={false} px={px} />}
        </>
      )
    );
  }
  const frame = frameOf(data, chosen, px);
  if (!frame) return null;
  const { box, angle, pivot } = frame;
  // An image leaves the list out, so Handles falls back on its own default; marks and labels ask
  // for the corners alone. Without canReshape the list is empty, which is not the same as leaving
  // it out.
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
    // An image is stored by its centre, a box by its top left corner: a width of 100 at x 300
    // gives a box from 250 to 350.
    return { box: { x: x - width / 2, y: y - height / 2, width, height }, angle, pivot: [x, y] };
  }
  if (type === "mark") {
    const mark = data.marks.find((each) => each.id === id);
    if (!mark) return undefined;
    const { x, y, angle } = mark;
    // The frame leaves 6 pixels around the icon. With an icon of 48 units and half a unit per
    // pixel the side is 54; the box runs from 51 units above the point to 3 below it, because the
    // icon stands on its point. The pivot is that point and not the middle of the box, in line
    // with how the icon itself is turned.
    const side = markSize(mark, data) + 12 * px;
    return { box: { x: x - side / 2, y: y - side + 6 * px, width: side, height: side }, angle, pivot: [x, y] };
  }
  const label = data.labels.find((each) => each.id === id);
  // Scaled by the map's text factor just as the drawn text is, or the frame would not fit it.
  return label && frameOfText(label, label.fontSize * data.scales.text, px);
}

/** Estimated: the engine would have to lay the text out to know. */
function frameOfText({ x, y, text, spacing, angle }: SketchLabel, size: number, px: number): Frame {
  const width = text.length * (size * 0.55 + spacing) + 16 * px;
  const height = 1.3 * size + 8 * px;
  return { box: { x: x - width / 2, y: y - 0.65 * size - 4 * px, width, height }, angle, pivot: [x, y] };
}
