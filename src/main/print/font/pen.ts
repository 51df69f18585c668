export interface OutlinePoint {
  readonly x: number;
  readonly y: number;
  /** Others only pull the line towards them. */
  readonly isOnLine: boolean;
}

export type Contour = readonly OutlinePoint[];

/** Draws with cubic curves, each step from the last point, what TrueType keeps in quadratic ones. */
export class Pen {
  readonly contours: OutlinePoint[][] = [];
  private x = 0;
  private y = 0;

  move(dx: number, dy: number): void {
    this.contours.push([]);
    this.line(dx, dy);
  }

  line(dx: number, dy: number): void {
    this.x += dx;
    this.y += dy;
    this.add(this.x, this.y, true);
  }

  curve(dx1: number, dy1: number, dx2: number, dy2: number, dx3: number, dy3: number): void {
    const [x, y] = [cubic(this.x, dx1, dx2, dx3), cubic(this.y, dy1, dy2, dy3)];
    const parts = Math.max(1, Math.ceil(Math.cbrt(Math.hypot(x.bend, y.bend) / MOST_ASTRAY)));
    for (let part = 0; part < parts; part++) {
      const [from, to] = [part / parts, (part + 1) / parts];
      this.add(x.pullBetween(from, to), y.pullBetween(from, to), false);
      this.add(x.at(to), y.at(to), true);
    }
    this.x += dx1 + dx2 + dx3;
    this.y += dy1 + dy2 + dy3;
  }

  private add(x: number, y: number, isOnLine: boolean): void {
    this.contours.at(-1)?.push({ x: Math.round(x), y: Math.round(y), isOnLine });
  }
}

/** In units of the font, mostly a thousandth of its size: less than rounding does. */
const MOST_ASTRAY = 0.4;

/** One dimension of a curve. */
function cubic(start: number, d1: number, d2: number, d3: number) {
  const at = (t: number) =>
    start + 3 * d1 * t * (1 - t) ** 2 + 3 * (d1 + d2) * t ** 2 * (1 - t) + (d1 + d2 + d3) * t ** 3;
  const slope = (t: number) => 3 * (d1 * (1 - t) ** 2 + 2 * d2 * t * (1 - t) + d3 * t ** 2);
  return {
    at,
    /** How far a single quadratic curve would be astray. */
    bend: ((d1 - 2 * d2 + d3) * Math.sqrt(3)) / 36,
    pullBetween: (from: number, to: number) => (at(from) + at(to)) / 2 + ((to - from) * (slope(from) - slope(to))) / 4,
  };
}
