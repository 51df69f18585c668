/*
 * Marks the one chosen thing of a plan, in a form that depends on its type. Walls and rooms get
 * their outline with corners, openings and stairs a circle, and pictures, furniture and labels a
 * turned frame with handles. The thing is looked up by id in the session's floor at each render,
 * so one that is gone shows nothing. Measures meant for the screen are multiplied by the units per
 * pixel, and a grabbed handle is reported together with the chosen reference.
 */
import { itemSize, type PlanRef, type Point } from "@marlevo/core";
import { type Box, CORNERS, type DrawingView, type Handle, Handles } from "@marlevo/kit";
import { type PointerEvent, useSyncExternalStore } from "react";
import { Corners } from "../desk/LineAids";
import { roomPath, wallPath } from "./drawing/outlinePaths";
import type { PlanSession } from "./planSession";

interface ChosenAidsProps {
  readonly session: PlanSession;
  readonly chosen: PlanRef;
  readonly view: DrawingView;
  /** Without it only the frame or outline shows. */
  readonly canReshape: boolean;
  readonly onGrab: (ref: PlanRef, handle: Handle | "rot", press: PointerEvent) => void;
}

/** What shows on the drawing that a thing is chosen, and where the hand takes hold of it. */
export function ChosenAids({ session, chosen, view, canReshape, onGrab }: ChosenAidsProps) {
  // The snapshot is a plain number, so a change of the view that leaves the zoom alone paints
  // nothing anew from here.
  const px = useSyncExternalStore(view.subscribe, () => view.unitsPerPx);
  const { floor, site } = session;
  const { id, type } = chosen;
  const find = <T extends { readonly id: string }>(things: readonly T[]) => things.find((thing) => thing.id === id);
  if (type === "wall") {
    const wall = find(floor.walls);
    return wall && <LineAids points={wall.points} path={wallPath(wall)} closed={false} px={canReshape ? px : null} />;
  }
  if (type === "room") {
    const room = find(floor.rooms);
    return room && <LineAids points={room.points} path={roomPath(room)} closed px={canReshape ? px : null} />;
  }
  if (type === "opening" || type === "stairs") {
    const opening = find(floor.openings);
    const flight = find(floor.stairs);
    const thing = opening ?? flight;
    if (!thing) return null;
    // The circle reaches a little past the ends, but never shrinks below 14 screen pixels. A width
    // of 60 gives 36; at 3 units per pixel the lower limit of 42 wins.
    const reach = 0.6 * (opening?.width ?? flight?.length ?? 0);
    return <circle className="mlv-aid mlv-aid--outline" cx={thing.x} cy={thing.y} r={Math.max(14 * px, reach)} />;
  }
  const frame = frameOf();
  if (!frame) return null;
  // For a picture the choice of handles is left to the Handles component. An empty list is still
  // passed on, so without reshaping the frame stays and its handles go.
  const handles = canReshape ? (type === "image" ? undefined : CORNERS) : [];
  return (
    <Handles
      {...frame}
      {...(handles && { handles })}
      turns={canReshape}
      onGrab={(handle, press) => onGrab(chosen, handle, press)}
    />
  );

  function frameOf(): { readonly box: Box; readonly angle: number } | undefined {
    const image = type === "image" ? find(floor.images) : undefined;
    if (image) return { box: around(image, image.width, image.height), angle: image.angle };
    const item = type === "item" ? find(floor.items) : undefined;
    if (item) return { box: around(item, ...itemSize(item, site.widthMeters)), angle: item.angle };
    const label = type === "label" ? find(floor.labels) : undefined;
    // Estimated: the engine would have to lay the text out to know.
    const width = label && label.text.length * label.fontSize * 0.55 + 16 * px;
    // Ten letters of size 20 at 1 unit per pixel give 10 × 20 × 0.55 + 16 = 126 across and 1.3 ×
    // 20 + 8 = 34 down. The margins are in screen pixels, so even an empty text keeps a frame.
    return label && width
      ? { box: around(label, width, 1.3 * label.fontSize + 8 * px), angle: label.angle }
      : undefined;
  }
}

/**
 * Things are placed by their middle, a Box by its upper left corner: 100 × 40 around (200, 100)
 * begins at (150, 80).
 */
function around({ x, y }: { readonly x: number; readonly y: number }, width: number, height: number): Box {
  return { x: x - width / 2, y: y - height / 2, width, height };
}

interface LineAidsProps {
  readonly points: readonly Point[];
  readonly path: string;
  readonly closed: boolean;
  /** null while its corners can't be moved. */
  readonly px: number | null;
}

function LineAids({ points, path, closed, px }: LineAidsProps) {
  return (
    <>
      <path className="mlv-aid mlv-aid--outline" d={path} />
      {px !== null && <Corners points={points} closed={closed} px={px} />}
    </>
  );
}
