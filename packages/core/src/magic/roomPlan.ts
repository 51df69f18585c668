import { cutRooms, type FloorLayout } from "./floorLayout";
import type { RoomBox } from "./roomKinds";
import { type RoomKind, roomMin } from "./rooms";
import type { Rng } from "./seededRand";
import { isDeadEnd, isOpenRoom, waysThrough } from "./waysThrough";

/** Of several ways to share a floor out by chance, the first that nobody would complain about, or else the best. */
export function arrangeRooms(rng: Rng, layout: FloorLayout, kinds: readonly RoomKind[]): RoomBox[] {
  const corridor: RoomBox[] = layout.corridor ? [{ rect: layout.corridor, kind: "corridor" }] : [];
  let best = { rooms: corridor, complaints: Infinity };
  for (let tries = 0; tries < 120 && best.complaints > 0; tries++) {
    const rooms = [...cutRooms(rng, layout, kinds), ...corridor];
    const lost = kinds.length + corridor.length - rooms.length;
    const misfits = rooms.reduce((sum, room) => sum + misfit(room), 0);
    const complaints = 100 * lost + misfits + waysThrough(rooms, layout.stairs).disturbance;
    if (complaints < best.complaints) best = { rooms, complaints };
  }
  return best.rooms;
}

/** How much a room is too narrow, too long, or too large for a bath. What others are reached through may be longer. */
function misfit({ rect: { width, depth }, kind }: RoomBox): number {
  if (kind === "corridor") return 0;
  const [shorter, longer] = [Math.min(width, depth), Math.max(width, depth)];
  const excess = isDeadEnd(kind) ? Math.max(0, shorter * longer - 11) : 0;
  return (
    20 * Math.max(0, roomMin(kind) - shorter) +
    3 * Math.max(0, longer / shorter - (isOpenRoom(kind) ? 3 : 2.1)) +
    excess
  );
}
