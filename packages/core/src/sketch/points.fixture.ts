import type { Point } from "./canvas";

/** Lets an outline fit in a line of a test: points("0,0 10,0 10,10"). */
export function points(text: string): Point[] {
  return text.split(" ").map((pair) => {
    const [x = 0, y = 0] = pair.split(",").map(Number);
    return [x, y];
  });
}
