/*
 * Lays two things over a drawn page: buttons, so that the keyboard reaches its frames, and an SVG
 * with the marks. Focusing a button chooses its frame through `frames`, and clicking it opens the
 * picture or the text. The choice comes back as `frames.chosen`, from which the handles are drawn.
 * A press on a handle goes out through `onGrab`, and `preview` brings back the lines that a drag
 * holds to. The SVG is drawn in the page's own measures, so `--mlv-px` tells the style sheet how
 * much of them one pixel of the screen is.
 */
import { type Grip, Handles } from "@marlevo/kit";
import type { FrameView, PageGeometry } from "@marlevo/layout-engine";
import type { CSSProperties, PointerEvent } from "react";
import { PX_PER_MM } from "../pages/pxPerMm";
import { type LayoutLabels, useLabels } from "../workspace/labels";
import "./FrameLayer.css";
import type { FramePreview } from "./framePreview";
import type { Frames } from "./useFrames";

interface FrameLayerProps {
  readonly geometry: PageGeometry;
  readonly page: number;
  readonly views: readonly FrameView[];
  readonly zoom: number;
  readonly isActive: boolean;
  readonly frames: Frames;
  readonly preview: FramePreview | null;
  readonly hoveredId: string | null;
  /**
   * Gets any grip but `rot`, which is dropped before the call.
   */
  readonly onGrab: (view: FrameView, grip: Grip, press: PointerEvent) => void;
}

/** Over a page: the frame that was chosen with its handles, the lines it holds to, and a place for the keyboard on each frame. */
export function FrameLayer(props: FrameLayerProps) {
  const { geometry, page, views, zoom, isActive, frames, preview, hoveredId, onGrab } = props;
  const labels = useLabels();
  const { width, height } = geometry;
  // An id alone isn't enough: a frame chosen on another page gets no handles here, even if a view
  // of this page has the same id.
  const chosenId = frames.chosen?.page === page ? frames.chosen.frame.id : null;
  const chosen = views.find(({ id }) => id === chosenId);
  // The chosen frame is left out, since its handles mark it already.
  const hovered = views.find(({ id }) => id === hoveredId && id !== chosenId);
  return (
    <>
      {isActive &&
        views
          .filter(isFree)
          .map((view) => (
            <button
              key={view.id}
              type="button"
              className="mlv-frame-stop"
              aria-label={nameOf(view, labels)}
              aria-pressed={view.id === chosenId}
              style={partOf(view, geometry)}
              onFocus={() => frames.choose(page, view.id)}
              onClick={() => frames.open(view.content.kind === "image" ? "picture" : "text")}
            />
          ))}
      <svg
        className="mlv-frame-marks"
        viewBox={`0 0 ${width} ${height}`}
        style={{ "--mlv-px": `${1 / (zoom * PX_PER_MM)}px` } as CSSProperties}
        aria-hidden="true"
      >
        {preview?.lines?.xs.map((x) => (
          <path key={`x${x}`} className="mlv-frame-marks__line" d={`M${x} 0V${height}`} />
        ))}
        {preview?.lines?.ys.map((y) => (
          <path key={`y${y}`} className="mlv-frame-marks__line" d={`M0 ${y}H${width}`} />
        ))}
        {hovered && (
          <rect
            className="mlv-frame-marks__line"
            x={hovered.x}
            y={hovered.y}
            width={hovered.width}
            height={hovered.height}
          />
        )}
        {chosen && (
          <Handles
            box={chosen}
            cropping={frames.opened === "picture"}
            onGrab={(grip, press) => grip !== "rot" && onGrab(chosen, grip, press)}
          />
        )}
      </svg>
    </>
  );
}

/** The places of the book's text follow the margins, and pressing one is for writing. */
export function isFree({ content }: FrameView): boolean {
  return content.kind !== "story";
}

/**
 * A text frame is called by its own words. While it is empty, `||` falls back to the name of the
 * tool.
 */
function nameOf({ content }: FrameView, labels: LayoutLabels): string {
  switch (content.kind) {
    case "image":
      return labels.toolImage;
    case "shape":
      return labels.toolShape;
    case "pageNumber":
      return labels.pageNumberFrame;
    case "text":
      return content.text || labels.toolText;
    case "story":
      return labels.frameStoryTag;
  }
}

/**
 * Shares of the page rather than millimetres, so that the buttons fit whatever size the page is
 * shown at. On a page 140 wide, an x of 35 gives a left of 25%.
 */
function partOf({ x, y, width, height }: FrameView, page: PageGeometry): CSSProperties {
  const [across, down] = [100 / page.width, 100 / page.height];
  return {
    left: `${x * across}%`,
    top: `${y * down}%`,
    width: `${width * across}%`,
    height: `${height * down}%`,
  };
}
