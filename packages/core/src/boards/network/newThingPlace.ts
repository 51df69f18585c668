import type { Spot } from "../family/familyDrawing";
import type { GraphData } from "../graph";

const IN_A_ROW = 5;
const STEP = { x: 180, y: 110 };
const LEFT = -360;

/** Where a new thing is stored. While it stands there it has no place of its own, and gets one in the drawing. */
export function newThingPlace(before: number): Spot {
  return { x: LEFT + (before % IN_A_ROW) * STEP.x, y: Math.floor(before / IN_A_ROW) * STEP.y };
}

export function isNewThingPlace({ x, y }: Spot): boolean {
  return x % STEP.x === 0 && x >= LEFT && x <= -LEFT && y % STEP.y === 0 && y >= 0;
}

/** Once the author has moved something, the arrangement is the author's: everything stays where it was seen. */
export function keepPlaces(data: GraphData, seen: ReadonlyMap<string, Spot>): GraphData {
  const nodes = data.nodes.map((node) => {
    const { x, y } = seen.get(node.id) ?? node;
    return { ...node, x: isNewThingPlace({ x, y }) ? x + 1 : x, y };
  });
  return { ...data, nodes };
}
