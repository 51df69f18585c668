import { distance } from "../../sketch/geometry";
import { CELL, type FloorGrid } from "./floorGrid";
import { LINE_HEIGHT, type RoomName } from "./roomName";
import { widthOf } from "./wordings";

type Ways = readonly (readonly string[])[];

/** As near to the middle of the room as free floor allows, with some air around it if there is any. */
export function nameInside(floor: FloorGrid, ways: Ways, size: number): RoomName | undefined {
  return nearestFree(floor, ways, size, 1) ?? nearestFree(floor, ways, size, 0);
}

function nearestFree(floor: FloorGrid, ways: Ways, size: number, air: number): RoomName | undefined {
  const middle = floor.middleOf(0, 0, floor.columns, floor.rows);
  let best: RoomName | undefined;
  let nearest = Infinity;
  for (const [way, lines] of ways.entries()) {
    const cells = cellsOf(lines, size);
    const [wide, high] = [cells[0] + 2 * air, cells[1] + air];
    for (const [column, row] of floor.freeBlocks(wide, high)) {
      const [x, y] = floor.middleOf(column, row, wide, high);
      // A name on one line may stand a little further from the middle than a broken one.
      const away = distance([x, y], middle) + way * size;
      if (away < nearest) [best, nearest] = [{ lines, size, lineHeight: LINE_HEIGHT * size, x, y }, away];
    }
  }
  return best;
}

/** Where the fewest things are under it. */
export function nameOverThings(floor: FloorGrid, ways: Ways, size: number): RoomName | undefined {
  let best: RoomName | undefined;
  let fewest = Infinity;
  for (const lines of ways) {
    const cells = cellsOf(lines, size);
    const [wide, high] = [Math.min(floor.columns, cells[0]), Math.min(floor.rows, cells[1])];
    for (let row = 0; row + high <= floor.rows; row++) {
      for (let column = 0; column + wide <= floor.columns; column++) {
        const taken = floor.countTaken(column, row, wide, high);
        const [x, y] = floor.middleOf(column, row, wide, high);
        if (taken < fewest) [best, fewest] = [{ lines, size, lineHeight: LINE_HEIGHT * size, x, y }, taken];
      }
    }
  }
  return best;
}

export function cellsOf(lines: readonly string[], size: number): readonly [wide: number, high: number] {
  return [Math.ceil((widthOf(lines) * size) / CELL), Math.ceil((lines.length * LINE_HEIGHT * size) / CELL)];
}
