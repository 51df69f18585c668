import { type ReactNode, type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { PX_PER_MM } from "../pages/pxPerMm";
import { useLabels } from "../workspace/labels";
import "./guides.css";
import { rulerMarks } from "./rulerMarks";
import type { Guides } from "./useGuides";

interface RulersProps {
  readonly ground: RefObject<HTMLElement | null>;
  /** The page whose corner is 0, from 0. */
  readonly page: number;
  readonly zoom: number;
  readonly pageSize: { readonly width: number; readonly height: number };
  readonly guides: Guides;
  readonly disabled: boolean;
  /** The pages. */
  readonly children: ReactNode;
}

interface Place {
  /** Where the page begins, or null while it is out of sight. */
  readonly x: number | null;
  readonly y: number | null;
  readonly width: number;
  readonly height: number;
}

/** Along the canvas, millimetres from the corner of the active page. A guide is drawn out of them. */
export function Rulers({ ground, page, zoom, pageSize, guides, disabled, children }: RulersProps) {
  const labels = useLabels();
  const place = usePagePlace(ground, page);
  const ruler = (orientation: "horizontal" | "vertical") => {
    const isHorizontal = orientation === "horizontal";
    const [origin, length] = isHorizontal ? [place.x, place.width] : [place.y, place.height];
    return (
      <button
        type="button"
        className={`mlv-ruler mlv-ruler--${orientation}`}
        aria-label={isHorizontal ? labels.guideHorizontal : labels.guideVertical}
        disabled={disabled}
        onPointerDown={(press) => guides.drag(page, orientation, press)}
        // Only the keyboard clicks: it sets the guide in the middle, from where the arrow keys move it.
        onClick={({ detail }) =>
          detail === 0 && guides.add(page, orientation, (isHorizontal ? pageSize.height : pageSize.width) / 2)
        }
      >
        {origin !== null && <Marks isHorizontal={isHorizontal} origin={origin} length={length} zoom={zoom} />}
      </button>
    );
  };
  return (
    <div className="mlv-stage-with-rulers">
      <div className="mlv-ruler mlv-ruler--corner" />
      {ruler("horizontal")}
      {ruler("vertical")}
      {children}
    </div>
  );
}

interface MarksProps {
  readonly isHorizontal: boolean;
  readonly origin: number;
  readonly length: number;
  readonly zoom: number;
}

const THICK_PX = 20;
const LONG_PX = { major: 12, middle: 7, minor: 4 };

function Marks({ isHorizontal, origin, length, zoom }: MarksProps) {
  const marks = rulerMarks(origin, length, PX_PER_MM * zoom);
  const lines = marks.map(({ px, size }) => {
    const at = Math.round(px) + 0.5;
    return isHorizontal ? `M${at} ${THICK_PX}v${-LONG_PX[size]}` : `M${THICK_PX} ${at}h${-LONG_PX[size]}`;
  });
  return (
    <svg width={isHorizontal ? length : THICK_PX} height={isHorizontal ? THICK_PX : length} aria-hidden="true">
      <path d={lines.join("")} />
      {marks
        .filter(({ size }) => size === "major")
        .map(({ mm, px }) => (
          <text key={mm} x={isHorizontal ? px + 2 : 2} y={isHorizontal ? 9 : px + 10}>
            {mm}
          </text>
        ))}
    </svg>
  );
}

const SIDES = ["x", "y", "width", "height"] as const;

/**
 * It is looked at in the frame after every drawing, when the list has scrolled there and nothing is left to lay out: a key
 * must not wait for it. The rulers are drawn again only when the page stands elsewhere.
 */
function usePagePlace(ground: RefObject<HTMLElement | null>, page: number): Place {
  const [place, setPlace] = useState<Place>({ x: null, y: null, width: 0, height: 0 });
  const look = useEffectEvent(() => {
    const next = ground.current && placeOf(ground.current, page);
    if (next && SIDES.some((side) => next[side] !== place[side])) setPlace(next);
  });
  const frame = useRef(0);
  const follow = useEffectEvent(() => {
    cancelAnimationFrame(frame.current);
    frame.current = requestAnimationFrame(() => flushSync(() => look()));
  });
  useLayoutEffect(() => follow());
  useLayoutEffect(() => {
    const { current } = ground;
    if (!current) return;
    const observer = new ResizeObserver(() => look());
    observer.observe(current);
    const onScroll = () => follow(); // the frame's callbacks come after it, when the pages that came into sight are drawn
    current.addEventListener("scroll", onScroll, { passive: true });
    return () => {
      cancelAnimationFrame(frame.current);
      observer.disconnect();
      current.removeEventListener("scroll", onScroll);
    };
  }, [ground]);
  return place;
}

function placeOf(ground: HTMLElement, page: number): Place {
  const sheet = ground.querySelector(`[data-page="${page + 1}"]`)?.getBoundingClientRect();
  const { left, top } = ground.getBoundingClientRect();
  return {
    x: sheet ? Math.round(sheet.left - left) : null,
    y: sheet ? Math.round(sheet.top - top) : null,
    width: ground.clientWidth,
    height: ground.clientHeight,
  };
}
