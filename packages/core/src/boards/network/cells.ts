/*
 * Sorts things into a grid of square cells, so that a lookup reads only the cells under its point
 * or area. A hit means a shared cell, not an overlap, so whoever needs exactness must test again.
 */
import type { Spot } from "../family/familyDrawing";
import type { Area } from "./area";

/** Finds what lies near a point without asking all of them. */
export class Cells<Thing> {
  readonly #cells = new Map<number, Set<Thing>>();
  readonly #size: number;

  constructor(size: number) {
    this.#size = size;
  }

  /**
   * With size 100, an area from 90 to 210 goes into columns 0, 1 and 2.
   */
  add(area: Area, thing: Thing): void {
    for (const key of this.#keysIn(area)) {
      const cell = this.#cells.get(key);
      if (cell) cell.add(thing);
      else this.#cells.set(key, new Set([thing]));
    }
  }

  at({ x, y }: Spot): Iterable<Thing> {
    return this.#cells.get(keyOf(Math.floor(x / this.#size), Math.floor(y / this.#size))) ?? [];
  }

  within(area: Area): ReadonlySet<Thing> {
    const found = new Set<Thing>();
    for (const key of this.#keysIn(area)) for (const thing of this.#cells.get(key) ?? []) found.add(thing);
    return found;
  }

  *#keysIn({ left, right, top, bottom }: Area): Iterable<number> {
    const size = this.#size;
    for (let column = Math.floor(left / size); column <= Math.floor(right / size); column++) {
      for (let row = Math.floor(top / size); row <= Math.floor(bottom / size); row++) yield keyOf(column, row);
    }
  }
}

/** One number is looked up far sooner than a text. */
function keyOf(column: number, row: number): number {
  // Keys stay distinct only while the rows in use span less than a million.
  return column * 1_000_000 + row;
}
