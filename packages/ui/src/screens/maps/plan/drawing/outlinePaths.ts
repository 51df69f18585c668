import { isClosedWall, type Room, smoothPathD, straightPathD, type Wall } from "@marlevo/core";

export function roomPath({ points, smooth }: Pick<Room, "points" | "smooth">): string {
  return smooth ? smoothPathD(points, true) : straightPathD(points, true);
}

/** Square line ends fill the corner where a straight wall comes back to its beginning. */
export function wallPath({ points, smooth }: Pick<Wall, "points" | "smooth">): string {
  if (!smooth) return straightPathD(points, false);
  return isClosedWall(points) ? smoothPathD(points.slice(0, -1), true) : smoothPathD(points, false);
}
