import { centroid, type Floor, nameRooms, type Point, type Room, type RoomName } from "@marlevo/core";
import { memo, useDeferredValue, useMemo } from "react";
import { TEXT_INK as INK } from "../../sketch/drawing/inks";
import { PlanText } from "./PlanText";

interface RoomNamesProps {
  readonly rooms: readonly Room[];
  /** The floor as it was before what is being dragged. Its names go along with their rooms, and find new places at the end. */
  readonly saved: Floor;
  readonly widthMeters: number;
}

/** Drawn after the furniture, so that nothing hides a name that found no free floor. */
export const RoomNames = memo(function RoomNames({ rooms, saved, widthMeters }: RoomNamesProps) {
  // What was just put down is shown first.
  const named = useDeferredValue(saved);
  const names = useMemo(() => nameRooms(named, widthMeters), [named, widthMeters]);
  const before = useMemo(() => new Map(named.rooms.map((room) => [room.id, room])), [named]);
  return rooms.map((room) => {
    const name = names.get(room.id);
    const [right, down] = wayBetween(before.get(room.id) ?? room, room);
    return name && <Name key={room.id} name={name} right={right} down={down} />;
  });
});

interface NameProps {
  readonly name: RoomName;
  readonly right: number;
  readonly down: number;
}

const Name = memo(function Name({ name: { lines, size, lineHeight, x, y, leader }, right, down }: NameProps) {
  const firstY = y - ((lines.length - 1) / 2) * lineHeight;
  return (
    <g pointerEvents="none" transform={right || down ? `translate(${right} ${down})` : undefined}>
      {leader && <Leader from={leader[0]} to={leader[1]} />}
      {lines.map((line, i) => (
        <PlanText key={line} x={x} y={firstY + i * lineHeight} size={size} strokeOpacity={0.7}>
          {line}
        </PlanText>
      ))}
    </g>
  );
});

function Leader({ from, to }: { readonly from: Point; readonly to: Point }) {
  return (
    <g stroke={INK} strokeWidth={2}>
      <path d={`M${from}L${to}`} />
      <circle cx={to[0]} cy={to[1]} r={4} fill={INK} />
    </g>
  );
}

function wayBetween(before: Room, now: Room): Point {
  if (before === now) return [0, 0];
  const [a, b] = [centroid(before.points), centroid(now.points)];
  return [b[0] - a[0], b[1] - a[1]];
}
