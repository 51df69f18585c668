import type { Point } from "../../sketch/canvas";

export interface Bounds {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

type Square = readonly [column: number, row: number];

/** The side of a square, in canvas units. */
export const CELL = 5;

/** Which ground is taken, in small squares. */
export class FloorGrid {
  readonly columns: number;
  readonly rows: number;
  readonly #left: number;
  readonly #top: number;
  readonly #taken: Uint8Array;
  #sums: Uint32Array | undefined;

  constructor({ left, right, top, bottom }: Bounds) {
    [this.#left, this.#top] = [left, top];
    this.columns = Math.ceil((right - left) / CELL);
    this.rows = Math.ceil((bottom - top) / CELL);
    this.#taken = new Uint8Array(this.columns * this.rows);
  }

  /** Takes the squares within these bounds whose middle passes the test. */
  take({ left, right, top, bottom }: Bounds, isTaken: (point: Point) => boolean = () => true): void {
    const [firstRow, lastRow] = [Math.floor((top - this.#top) / CELL), Math.ceil((bottom - this.#top) / CELL)];
    const [firstColumn, lastColumn] = [Math.floor((left - this.#left) / CELL), Math.ceil((right - this.#left) / CELL)];
    for (let row = Math.max(0, firstRow); row < Math.min(this.rows, lastRow); row++) {
      for (let column = Math.max(0, firstColumn); column < Math.min(this.columns, lastColumn); column++) {
        if (isTaken(this.middleOf(column, row))) this.#taken[row * this.columns + column] = 1;
      }
    }
    this.#sums = undefined;
  }

  /** Of a square, or of a block of them. */
  middleOf(column: number, row: number, wide = 1, high = 1): Point {
    return [this.#left + (column + wide / 2) * CELL, this.#top + (row + high / 2) * CELL];
  }

  /** How many squares of a block are taken. */
  countTaken(column: number, row: number, wide: number, high: number): number {
    this.#sums ??= this.#addUp();
    const sums = this.#sums;
    const across = this.columns + 1;
    const [right, bottom] = [Math.min(column + wide, this.columns), Math.min(row + high, this.rows)];
    const upTo = (c: number, r: number) => sums[r * across + c] ?? 0;
    return upTo(right, bottom) - upTo(column, bottom) - upTo(right, row) + upTo(column, row);
  }

  /** The upper left squares of all blocks of this size on which nothing stands; with a step, of those that far apart. */
  *freeBlocks(wide: number, high: number, step = 1): Iterable<Square> {
    for (let row = 0; row + high <= this.rows; row += step) {
      for (let column = 0; column + wide <= this.columns; column += step) {
        if (this.countTaken(column, row, wide, high) === 0) yield [column, row];
      }
    }
  }

  /** For each corner, how many squares above and to the left of it are taken: four of these tell of any block. */
  #addUp(): Uint32Array {
    const across = this.columns + 1;
    const sums = new Uint32Array(across * (this.rows + 1));
    for (let row = 0; row < this.rows; row++) {
      let line = 0;
      for (let column = 0; column < this.columns; column++) {
        line += this.#taken[row * this.columns + column] ?? 0;
        sums[(row + 1) * across + column + 1] = line + (sums[row * across + column + 1] ?? 0);
      }
    }
    return sums;
  }
}
