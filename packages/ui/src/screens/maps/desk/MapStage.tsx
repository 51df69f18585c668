import { SKETCH_H, SKETCH_W } from "@marlevo/core";
import { type DrawingView, Stage, type ViewLimits } from "@marlevo/kit";
import { type ComponentProps, type ReactNode, useEffect, useLayoutEffect, useRef } from "react";
import "./MapStage.css";
import { ScaleBar } from "./ScaleBar";

export const MAP_VIEW: ViewLimits = {
  whole: { x: 0, y: 0, width: SKETCH_W, height: SKETCH_H },
  maxZoom: 40,
  bounded: true,
};

interface MapStageProps extends ComponentProps<typeof Stage> {
  readonly view: DrawingView;
  /** SVGs that fill the sheet. What they look like stands in their own attributes, for no style sheet reaches the copy. */
  readonly drawing: ReactNode;
  /** Another value whenever the drawing is another one. */
  readonly drawn: unknown;
  /** The author holds something of it: until it is let go, the hand comes first. */
  readonly isHeld: boolean;
  readonly widthMeters: number;
  /** Outlines, handles and drafts, in an SVG in which `--mlv-px` is a screen pixel. */
  readonly children?: ReactNode;
}

/**
 * The sheet with a map on it. Drawing a full map anew takes longer than a frame, so while the view moves only pictures
 * are moved: that of what was in sight, over a softer one of the whole, which fills what comes in from the edges.
 */
export function MapStage({ view, drawing, drawn, isHeld, widthMeters, children, ...rest }: MapStageProps) {
  const copy = useRef<HTMLDivElement>(null);
  const sight = useRef<HTMLDivElement>(null);
  const sheet = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    if (copy.current && sight.current && sheet.current) {
      return followView(view, { copy: copy.current, sight: sight.current, sheet: sheet.current });
    }
  }, [view]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: new names have to be looked at
  useLayoutEffect(() => {
    if (sheet.current) hideSmallNames(sheet.current, view.unitsPerPx);
  }, [view, drawn]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the copy is of what is drawn
  useEffect(() => {
    if (isHeld) return;
    const timer = setTimeout(() => {
      if (copy.current && sheet.current) copyDrawing(sheet.current, copy.current);
    }, COPY_DELAY_MS);
    return () => clearTimeout(timer);
  }, [drawn, isHeld]);

  return (
    <div className="mlv-map-ground">
      <Stage view={view} wheelStep={1.15} {...rest}>
        <div ref={copy} className="mlv-map-layer" aria-hidden="true" />
        <div ref={sight} className="mlv-map-layer">
          <div ref={sheet} className="mlv-map-sheet">
            {drawing}
          </div>
        </div>
        <svg ref={view.follow} className="mlv-map-aids" aria-hidden="true">
          {children}
        </svg>
        <ScaleBar view={view} widthMeters={widthMeters} />
      </Stage>
    </div>
  );
}

/** A run of small changes is copied once. */
const COPY_DELAY_MS = 250;

/** The hand has come to rest: now the drawing may take its time. */
const REST_MS = 120;

interface Layers {
  readonly copy: HTMLElement;
  readonly sight: HTMLElement;
  readonly sheet: HTMLElement;
}

function followView(view: DrawingView, { copy, sight, sheet }: Layers): () => void {
  let rested = view.place;
  let stagePx = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const rest = () => {
    const { place, unitsPerPx } = view;
    rested = place;
    sheet.style.width = `${SKETCH_W / unitsPerPx}px`;
    sheet.style.height = `${SKETCH_H / unitsPerPx}px`;
    sheet.style.translate = `${Math.round(-place.x / unitsPerPx)}px ${Math.round(-place.y / unitsPerPx)}px`;
    sight.style.transform = "none";
    hideSmallNames(sheet, unitsPerPx);
  };
  const follow = () => {
    const { place, unitsPerPx } = view;
    const { x, y, zoom } = place;
    copy.style.transform = `translate(${-x / unitsPerPx}px, ${-y / unitsPerPx}px) scale(${zoom})`;
    clearTimeout(timer);
    const widthPx = Math.round(SKETCH_W / unitsPerPx / zoom);
    if (widthPx !== stagePx) {
      stagePx = widthPx;
      rest();
      return;
    }
    const [left, top] = [(rested.x - x) / unitsPerPx, (rested.y - y) / unitsPerPx];
    sight.style.transform = `translate(${left}px, ${top}px) scale(${zoom / rested.zoom})`;
    timer = setTimeout(rest, REST_MS);
  };

  follow();
  const stop = view.subscribe(follow);
  return () => {
    clearTimeout(timer);
    stop();
  };
}

const SMALLEST_NAME_PX = 7;

/** Names that can't be read only soil the map. An exported one shows them all. */
function hideSmallNames(sheet: HTMLElement, unitsPerPx: number): void {
  for (const name of sheet.querySelectorAll<SVGElement>("[data-lod]")) {
    const display = Number(name.dataset.lod) / unitsPerPx < SMALLEST_NAME_PX ? "none" : "";
    if (name.style.display !== display) name.style.display = display;
  }
}

/** Behind a shadow root, so that the ids of clips and filters don't meet those of the drawing. */
function copyDrawing(sheet: HTMLElement, copy: HTMLElement): void {
  copyChanges(sheet, copy.shadowRoot ?? copy.attachShadow({ mode: "open" }));
}

/** Leaves alone what is the same already: a copy of a full map takes several frames to lay out and to paint. */
function copyChanges(from: Node, to: Node): void {
  const [fresh, stale] = [[...from.childNodes], [...to.childNodes]];
  const isSame = (at: number) => fresh.at(at)?.isEqualNode(stale.at(at) ?? null);
  let [before, behind] = [0, 0];
  while (isSame(before)) before++;
  while (behind < Math.min(fresh.length, stale.length) - before && isSame(-1 - behind)) behind++;
  const added = fresh.slice(before, fresh.length - behind);
  const gone = stale.slice(before, stale.length - behind);
  const [part, copy] = [added[0], gone[0]];
  const isOne = added.length === 1 && gone.length === 1;
  if (isOne && part?.hasChildNodes() && copy?.cloneNode().isEqualNode(part.cloneNode())) {
    copyChanges(part, copy);
    return;
  }
  for (const node of gone) node.remove();
  const next = stale[stale.length - behind] ?? null;
  for (const node of added) to.insertBefore(node.cloneNode(true), next);
}
