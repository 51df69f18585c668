import type { PointerEvent } from "react";
import { classes } from "../components/base/classes";
import { HANDLES, type Handle } from "./boxes";
import "./drawing.css";
import type { Box, Point } from "./units";

interface HandlesProps {
  readonly box: Box;
  readonly handles?: readonly Handle[];
  /** In degrees, clockwise around `pivot`. */
  readonly angle?: number;
  /** Usually the middle of the box. */
  readonly pivot?: Point;
  /** Shows the handle that turns the box. */
  readonly turns?: boolean;
  /** What is dragged is the picture inside the frame. */
  readonly cropping?: boolean;
  readonly onGrab: (handle: Handle | "rot", press: PointerEvent<SVGElement>) => void;
}

/**
 * The frame and the handles around what is selected, inside an SVG in which `--mlv-px` is a screen pixel
 * (`DrawingView.follow` sets it): they keep their size at every zoom.
 */
export function Handles({ box, handles = HANDLES, angle = 0, pivot, turns, cropping, onGrab }: HandlesProps) {
  const [x, y] = pivot ?? [box.x + box.width / 2, box.y + box.height / 2];
  const grab = (handle: Handle | "rot") => ({
    "data-handle": handle,
    onPointerDown: (press: PointerEvent<SVGElement>) => {
      if (press.button !== 0) return;
      press.stopPropagation();
      onGrab(handle, press);
    },
  });
  return (
    <g
      className={classes("mlv-handles", cropping && "mlv-handles--cropping")}
      transform={angle ? `rotate(${angle} ${x} ${y})` : undefined}
    >
      <rect className="mlv-handles__frame" x={box.x} y={box.y} width={box.width} height={box.height} />
      {turns && (
        <g transform={`translate(${box.x + box.width / 2} ${box.y})`}>
          <g className="mlv-handles__turn" {...grab("rot")}>
            <circle className="mlv-handles__reach" />
            <circle className="mlv-handles__dot" />
          </g>
        </g>
      )}
      {handles.map((handle) => (
        <g key={handle} transform={`translate(${placeOf(box, handle).join(" ")})`} {...grab(handle)}>
          <rect className="mlv-handles__reach" />
          <rect className="mlv-handles__dot" />
        </g>
      ))}
    </g>
  );
}

function placeOf({ x, y, width, height }: Box, handle: Handle): Point {
  const across = handle.includes("w") ? 0 : handle.includes("e") ? 1 : 0.5;
  const down = handle.includes("n") ? 0 : handle.includes("s") ? 1 : 0.5;
  return [x + across * width, y + down * height];
}
