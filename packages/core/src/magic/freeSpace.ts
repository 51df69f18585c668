import { type Bounds, bounds, type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { pointInPolygon, walk } from "./outlines";

/** The side of a new icon at its usual size. */
const ICON = 64;

/** An icon stands on its point, with its name below. */
export function iconBox([x, y]: Point, scale = 1, name = "", nameSize = 30): Bounds {
  const half = Math.max(ICON * scale, widthOf(name, nameSize)) / 2;
  return { left: x - half, right: x + half, top: y - 0.92 * ICON * scale, bottom: name ? y + nameSize + 10 : y };
}

export function textBox([x, y]: Point, text: string, size: number): Bounds {
  const half = widthOf(text, size) / 2;
  return { left: x - half, right: x + half, top: y - 0.9 * size, bottom: y + 0.35 * size };
}

/** Wide enough for most typefaces; the true width is known only where the text is drawn. */
function widthOf(text: string, size: number): number {
  return text.length * size * 0.54;
}

const CELL = 8;
const COLUMNS = SKETCH_W / CELL;
const ROWS = Math.ceil(SKETCH_H / CELL);

/** Where something stands on a proposed map, so that nothing else is set on top of it. */
export class FreeSpace {
  private readonly taken = new Uint8Array(COLUMNS * ROWS);

  /** Takes the room and says yes, or leaves all as it was. */
  take(box: Bounds): boolean {
    const fits = this.isFree(box);
    if (fits) this.cover(box);
    return fits;
  }

  /** What reaches over the edge of the map has no room either. */
  isFree(box: Bounds): boolean {
    if (box.left < 0 || box.top < 0 || box.right > SKETCH_W || box.bottom > SKETCH_H) return false;
    for (let row = Math.floor(box.top / CELL); row < box.bottom / CELL; row++) {
      for (let column = Math.floor(box.left / CELL); column < box.right / CELL; column++) {
        if (this.taken[row * COLUMNS + column] !== 0) return false;
      }
    }
    return true;
  }

  cover(box: Bounds): void {
    for (const cell of cellsOf(box)) this.taken[cell] = 1;
  }

  coverLine(line: readonly Point[], width: number): void {
    const half = width / 2;
    for (const { at } of walk(line, CELL)) {
      this.cover({ left: at[0] - half, right: at[0] + half, top: at[1] - half, bottom: at[1] + half });
    }
  }

  coverArea(outline: readonly Point[]): void {
    for (const cell of cellsOf(bounds(outline))) {
      const middle: Point = [((cell % COLUMNS) + 0.5) * CELL, (Math.floor(cell / COLUMNS) + 0.5) * CELL];
      if (pointInPolygon(middle, outline)) this.taken[cell] = 1;
    }
  }
}

function cellsOf({ left, top, right, bottom }: Bounds): number[] {
  const cells: number[] = [];
  for (let row = Math.max(0, Math.floor(top / CELL)); row < Math.min(ROWS, bottom / CELL); row++) {
    for (let column = Math.max(0, Math.floor(left / CELL)); column < Math.min(COLUMNS, right / CELL); column++) {
      cells.push(row * COLUMNS + column);
    }
  }
  return cells;
}
