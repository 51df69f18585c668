import type { Spot } from "../family/familyDrawing";
import type { GraphLink } from "../graph";
import { type Area, areaAround, boxAt, touches } from "./area";
import type { Cells } from "./cells";
import { pointsAlong } from "./curve";
import type { NetworkLine } from "./networkDrawing";

/** Of the words on lines, a little too wide rather than too narrow. */
const LETTER_WIDTH = 6.6;
const HALF_HEIGHT = 9;
/** On a box or another word. */
const HIDDEN_COST = 5;

interface Ground {
  readonly boxes: Cells<string>;
  readonly traces: Cells<string>;
}

/** Each word stands on its line where nothing else is, as near to the middle as it can. */
export function placeWords(
  lines: ReadonlyMap<string, NetworkLine>,
  links: readonly GraphLink[],
  places: ReadonlyMap<string, Spot>,
  { boxes, traces }: Ground,
) {
  const placed = new Map(lines);
  const words: Area[] = [];
  let hiddenWords = 0;

  function costAt(word: Area): number {
    const onBoxes = [...boxes.within(word)].filter((id) => touches(word, boxAt(places.get(id) as Spot))).length;
    const onWords = words.filter((other) => touches(word, other, 2)).length;
    const onLines = traces.within(word).size - 1;
    return HIDDEN_COST * (onBoxes + onWords) + Math.min(4, onLines) / 2;
  }

  for (const { id, label } of links) {
    const line = lines.get(id);
    if (!label || !line) continue;
    const halfWidth = (Math.min(label.length, 30) * LETTER_WIDTH) / 2;
    let best = { at: line.word, cost: Infinity };
    for (const [step, at] of fromMiddle(pointsAlong(line)).entries()) {
      const found = costAt(areaAround(at, halfWidth, HALF_HEIGHT));
      if (found + step / 100 < best.cost) best = { at, cost: found + step / 100 };
      if (found === 0) break;
    }
    words.push(areaAround(best.at, halfWidth, HALF_HEIGHT));
    if (best.cost >= HIDDEN_COST) hiddenWords++;
    placed.set(id, { ...line, word: best.at });
  }
  return { lines: placed, hiddenWords };
}

/** Outwards to both sides, but for the ends, which lie at the boxes. */
function fromMiddle(points: readonly Spot[]): readonly Spot[] {
  const middle = Math.floor(points.length / 2);
  const steps = Array.from({ length: Math.ceil(0.8 * points.length) }, (_, i) => (i % 2 === 0 ? i / 2 : -(i + 1) / 2));
  return steps.flatMap((step) => points[middle + step] ?? []);
}
