import type { Box, Point, ScreenPoint, ScreenTravel } from "./units";

export interface ViewLimits {
  /** What fills the stage at zoom 1: the sheet, or the middle of a ground without edges. */
  readonly whole: Box;
  readonly minZoom?: number;
  readonly maxZoom: number;
  /** There is nothing to see beyond the whole. */
  readonly bounded?: boolean;
}

/** The point at the upper left of what is in sight, and how often that fits into the whole. */
export interface ViewPlace {
  readonly x: number;
  readonly y: number;
  readonly zoom: number;
}

/**
 * Which part of a drawing is in sight. It lives outside React: whatever follows the view is moved on the page directly,
 * so panning and zooming draw nothing anew.
 */
export class DrawingView {
  #limits: ViewLimits;
  #place: ViewPlace;
  #stage: Element | undefined;
  /** Kept, so that panning never makes the engine lay the page out. */
  #stagePx = { width: 0, height: 0 };
  readonly #listeners = new Set<() => void>();

  constructor(limits: ViewLimits) {
    this.#limits = limits;
    this.#place = { x: limits.whole.x, y: limits.whole.y, zoom: 1 };
  }

  get place(): ViewPlace {
    return this.#place;
  }

  /** What is in sight. A stage of other proportions shows a little more on two sides. */
  get box(): Box {
    const { whole } = this.#limits;
    const { x, y, zoom } = this.#place;
    return { x, y, width: whole.width / zoom, height: whole.height / zoom };
  }

  /** With that little more. */
  get #seen(): Box {
    const { width, height } = this.#stagePx;
    const { box, unitsPerPx } = this;
    if (width === 0 || height === 0) return box;
    const { left, top } = this.#cornerInStage();
    return {
      x: box.x - left * unitsPerPx,
      y: box.y - top * unitsPerPx,
      width: width * unitsPerPx,
      height: height * unitsPerPx,
    };
  }

  /** The size of a screen pixel in the drawing. Whatever looks the same at every zoom is a multiple of it. */
  get unitsPerPx(): number {
    const { width, height } = this.#stagePx;
    // Before there is a stage, a pixel is what it is on one as wide as the whole.
    if (width === 0 || height === 0) return 1 / this.#place.zoom;
    return Math.max(this.box.width / width, this.box.height / height);
  }

  /** How large the stage is on the screen, or the whole before there is one. */
  get sizePx(): { readonly width: number; readonly height: number } {
    return this.#stagePx.width > 0 && this.#stagePx.height > 0 ? this.#stagePx : this.#limits.whole;
  }

  toDrawing({ clientX, clientY }: ScreenPoint): Point {
    const { left, top } = this.#cornerInWindow();
    const { unitsPerPx } = this;
    return [this.#place.x + (clientX - left) * unitsPerPx, this.#place.y + (clientY - top) * unitsPerPx];
  }

  toScreen([x, y]: Point): ScreenPoint {
    const { left, top } = this.#cornerInWindow();
    const { unitsPerPx } = this;
    return { clientX: left + (x - this.#place.x) / unitsPerPx, clientY: top + (y - this.#place.y) / unitsPerPx };
  }

  /** What lies under `at` stays there; without it, what lies in the middle. */
  zoomBy(factor: number, at?: ScreenPoint): void {
    const { x, y, width, height } = this.box;
    const [stillX, stillY] = at ? this.toDrawing(at) : [x + width / 2, y + height / 2];
    const { minZoom = 1, maxZoom } = this.#limits;
    const zoom = Math.min(maxZoom, Math.max(minZoom, this.#place.zoom * factor));
    const shrink = this.#place.zoom / zoom;
    this.moveTo({ x: stillX - (stillX - x) * shrink, y: stillY - (stillY - y) * shrink, zoom });
  }

  /** The drawing goes along with a hand that moves this far. */
  panBy({ rightPx, downPx }: ScreenTravel): void {
    const { unitsPerPx } = this;
    this.moveTo({ ...this.#place, x: this.#place.x - rightPx * unitsPerPx, y: this.#place.y - downPx * unitsPerPx });
  }

  /** Brings a part of the drawing into the middle, as large as fits. */
  show(part: Box, closest = this.#limits.maxZoom): void {
    const { whole, minZoom = 1 } = this.#limits;
    const { width, height } = this.#seen;
    const fitting = this.#place.zoom * Math.min(width / part.width, height / part.height);
    const zoom = Math.max(minZoom, Math.min(closest, fitting));
    this.moveTo({
      x: part.x + part.width / 2 - whole.width / zoom / 2,
      y: part.y + part.height / 2 - whole.height / zoom / 2,
      zoom,
    });
  }

  /** Moves no further than it takes to have a part of the drawing in sight. */
  reveal(part: Box): void {
    const { x, y, width, height } = this.#seen;
    this.moveTo({
      x: this.#place.x - x + inSight(x, width, part.x, part.width),
      y: this.#place.y - y + inSight(y, height, part.y, part.height),
      zoom: this.#place.zoom,
    });
  }

  reset(): void {
    const { x, y } = this.#limits.whole;
    this.moveTo({ x, y, zoom: 1 });
  }

  moveTo(place: ViewPlace): void {
    const next = this.#limits.bounded ? within(this.#limits.whole, place) : place;
    if (next.x === this.#place.x && next.y === this.#place.y && next.zoom === this.#place.zoom) return;
    this.#place = next;
    this.#tell();
  }

  /** For another picture on the same stage. What was in sight stays, as far as there is something to see. */
  setLimits(limits: ViewLimits): void {
    this.#limits = limits;
    this.moveTo(this.#place);
    this.#tell();
  }

  /** Hears of every change of the view and of the stage's size. */
  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** The `ref` of the element through which the drawing is seen. `Stage` takes care of it. */
  readonly seenThrough = (stage: Element | null): (() => void) | undefined => {
    if (!stage) return undefined;
    this.#stage = stage;
    const measure = () => {
      this.#stagePx = stage.getBoundingClientRect();
      this.#tell();
    };
    const observer = new ResizeObserver(measure);
    observer.observe(stage);
    measure();
    return () => {
      observer.disconnect();
      this.#stage = undefined;
    };
  };

  /** The `ref` of an SVG that fills the stage: its view box goes along, and `--mlv-px` is a screen pixel in it. */
  readonly follow = (svg: SVGSVGElement | null): (() => void) | undefined => {
    if (!svg) return undefined;
    return this.#now(() => {
      const { x, y, width, height } = this.box;
      svg.setAttribute("viewBox", `${x} ${y} ${width} ${height}`);
      svg.style.setProperty("--mlv-px", `${this.unitsPerPx}px`);
    });
  };

  /**
   * The `ref` of an element that lies exactly on the whole. What stands in it at percentages keeps its own size.
   * The engine keeps its picture while it is panned, so a large drawing belongs in one, and `follow` is for small ones.
   */
  readonly cover = (element: HTMLElement | null): (() => void) | undefined => {
    if (!element) return undefined;
    return this.#now(() => {
      const { whole } = this.#limits;
      const { unitsPerPx } = this;
      const { left, top } = this.#cornerInStage();
      const x = Math.round(left + (whole.x - this.#place.x) / unitsPerPx);
      const y = Math.round(top + (whole.y - this.#place.y) / unitsPerPx);
      element.style.translate = `${x}px ${y}px`;
      element.style.width = `${whole.width / unitsPerPx}px`;
      element.style.height = `${whole.height / unitsPerPx}px`;
      element.style.setProperty("--mlv-px", `${unitsPerPx}px`);
    });
  };

  #now(follow: () => void): () => void {
    follow();
    return this.subscribe(follow);
  }

  #tell(): void {
    for (const listener of this.#listeners) listener();
  }

  /** Where the upper left of what is in sight lies: the rest of a stage of other proportions is shared by both sides. */
  #cornerInStage() {
    const { width, height } = this.#stagePx;
    const { box, unitsPerPx } = this;
    if (width === 0 || height === 0) return { left: 0, top: 0 };
    return { left: (width - box.width / unitsPerPx) / 2, top: (height - box.height / unitsPerPx) / 2 };
  }

  #cornerInWindow() {
    const { left, top } = this.#cornerInStage();
    const stage = this.#stage?.getBoundingClientRect();
    return { left: left + (stage?.left ?? 0), top: top + (stage?.top ?? 0) };
  }
}

function within(whole: Box, { x, y, zoom }: ViewPlace): ViewPlace {
  const lastX = whole.x + whole.width - whole.width / zoom;
  const lastY = whole.y + whole.height - whole.height / zoom;
  return { x: Math.max(whole.x, Math.min(x, lastX)), y: Math.max(whole.y, Math.min(y, lastY)), zoom };
}

function inSight(start: number, length: number, partStart: number, partLength: number): number {
  return Math.min(partStart, Math.max(start, partStart + partLength - length));
}
