/*
 * Pushes the boxes of a net apart by changing its spots in place, until a round moves nothing or
 * the rounds run out. Each round first moves boxes off lines they do not belong to, then parts
 * boxes that are too close, which may push one back onto a line; hence the repetition. Fixed spots
 * stay put.
 */
import type { MovableSpot, Net } from "./net";
import { AIR, NETWORK_BOX } from "./networkDrawing";

const ROUNDS = 60;
/** Later rounds leave the lines alone, so that at least the boxes come to rest. */
const ROUNDS_WITH_LINES = 40;

/** Boxes leave each other, and the lines that are not theirs. */
export function makeRoom(net: Net): void {
  for (let round = 0; round < ROUNDS; round++) {
    const leftLines = round < ROUNDS_WITH_LINES && leaveLines(net);
    const leftBoxes = leaveBoxes(net);
    if (!leftLines && !leftBoxes) return;
  }
}

function leaveLines({ spots, ends, isFixed }: Net): boolean {
  let hasMoved = false;
  for (const [a, b] of ends) {
    const [from, to] = [spots[a], spots[b]] as [MovableSpot, MovableSpot];
    // Only saves work: no box outside this range is near enough for leaveLine to move it.
    const [least, most] = [Math.min(from.x, to.x) - NETWORK_BOX.width, Math.max(from.x, to.x) + NETWORK_BOX.width];
    for (let index = 0; index < spots.length; index++) {
      const spot = spots[index] as MovableSpot;
      if (spot.x < least || spot.x > most || isFixed[index] || index === a || index === b) continue;
      if (leaveLine(spot, from, to)) hasMoved = true;
    }
  }
  return hasMoved;
}

function leaveLine(spot: MovableSpot, from: MovableSpot, to: MovableSpot): boolean {
  const [right, down] = [to.x - from.x, to.y - from.y];
  const length = Math.hypot(right, down);
  const part = ((spot.x - from.x) * right + (spot.y - from.y) * down) / length ** 2;
  // Negated so that NaN, which two ends on the same spot give, also stops here.
  if (!(part > 0 && part < 1)) return false;
  const [normalX, normalY] = [-down / length, right / length];
  const aside = (spot.x - from.x) * normalX + (spot.y - from.y) * normalY;
  // Half the box and its air, seen across the line: 31 for a level line, 87 for an upright one.
  const needed =
    Math.abs(normalX) * (NETWORK_BOX.width + AIR.x) * 0.5 + Math.abs(normalY) * (NETWORK_BOX.height + AIR.y) * 0.5;
  if (Math.abs(aside) >= needed) return false;
  // Half the missing way at a time: 11 off a level line gives a step of 10.5. The extra 1 lets the
  // halving pass the limit instead of only nearing it.
  const step = 0.5 * (aside >= 0 ? 1 : -1) * (needed - Math.abs(aside) + 1);
  spot.x += step * normalX;
  spot.y += step * normalY;
  return true;
}

function leaveBoxes({ spots, isFixed }: Net): boolean {
  let hasMoved = false;
  for (let i = 0; i < spots.length; i++) {
    for (let j = i + 1; j < spots.length; j++) {
      if (isFixed[i] && isFixed[j]) continue;
      const share = isFixed[i] ? 0 : isFixed[j] ? 1 : 0.5;
      if (leaveEachOther(spots[i] as MovableSpot, spots[j] as MovableSpot, share)) hasMoved = true;
    }
  }
  return hasMoved;
}

/** `share` is the part of the way that the first one goes. */
function leaveEachOther(a: MovableSpot, b: MovableSpot, share: number): boolean {
  const [wide, high] = [NETWORK_BOX.width + 2 * AIR.x, NETWORK_BOX.height + 2 * AIR.y];
  const [overX, overY] = [wide - Math.abs(a.x - b.x), high - Math.abs(a.y - b.y)];
  if (overX <= 0 || overY <= 0) return false;
  // Along the axis with the smaller relative overlap: 99 of 198 sideways against 30 of 80 in
  // height gives y.
  const axis = overX / wide < overY / high ? "x" : "y";
  // Equal coordinates count as a lying first, so boxes on the same spot part too.
  const way = ((axis === "x" ? overX : overY) + 0.5) * (a[axis] <= b[axis] ? -1 : 1);
  a[axis] += way * share;
  b[axis] -= way * (1 - share);
  return true;
}
