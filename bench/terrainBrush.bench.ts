import { brushStroke, normalizeSketchData, type Point, paintTerrain } from "@marlevo/core";
import { type Row, timed } from "./row";

/** What the author waits for when the brush is let go. */
export default async function addRows(row: Row): Promise<void> {
  const shapes = Array.from({ length: 299 }, (_, index) => ({
    id: `isla-${index}`,
    points: coast(50 + (index % 20) * 100, 40 + Math.floor(index / 20) * 85),
  }));
  const map = normalizeSketchData({ shapes });
  const paint = (trail: readonly Point[]) => timed(() => paintTerrain(map, brushStroke(trail, 40), "add", "land"));

  await row("A brush stroke on a map of 300 terrains", () => paint(wave(900, 60, 2)));
  await row("The same across the whole map", () => paint(wave(100, 400, 4.5)));
}

function coast(x: number, y: number): Point[] {
  return Array.from({ length: 60 }, (_, index) => {
    const angle = (index / 60) * 2 * Math.PI;
    const radius = 30 + 4 * Math.sin(9 * angle);
    return [x + radius * Math.cos(angle), y + radius * Math.sin(angle)];
  });
}

function wave(from: number, count: number, step: number): Point[] {
  return Array.from({ length: count }, (_, index) => [from + index * step, 650 + 250 * Math.sin(index / 25)]);
}
