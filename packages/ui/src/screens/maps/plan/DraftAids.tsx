/*
 * Previews what the tool in use would build, without touching the plan. Rooms show as an outline
 * from the last point to the aim, the other tools get a draft line, and the size or length is
 * written at the aim. The outline, the cross and the measure wait until there is an aim.
 */
import { ellipsePoints, extentOf, type Point, rectPoints, smoothPathD, straightPathD, wallLength } from "@marlevo/core";
import { t } from "../../../i18n/t";
import { decimal } from "../desk/decimal";
import { Cross, DraftLine } from "../desk/LineAids";
import { isOpeningTool, isRoomTool, type PlanTool } from "./tools";

interface DraftAidsProps {
  readonly tool: PlanTool;
  readonly points: readonly Point[];
  /** Where the next point would be. */
  readonly aim: Point | undefined;
  /** The arrow keys move a cross. */
  readonly hasCross: boolean;
  readonly widthMeters: number;
}

/** What is not yet built, with its measures. */
export function DraftAids({ tool, points, aim, hasCross, widthMeters }: DraftAidsProps) {
  // Undefined before the first point is set, and then there is neither a room's outline nor a
  // measure.
  const last = points[points.length - 1];
  const isRoom = isRoomTool(tool);
  return (
    <>
      {isRoom && last && aim && <path className="mlv-aid mlv-aid--outline" d={roomOutline(tool, last, aim)} />}
      {!isRoom && <DraftLine points={points} aim={aim} closes={tool === "floor"} />}
      {aim && isOpeningTool(tool) && (
        <circle className="mlv-aid mlv-aid--dot mlv-aid--target" cx={aim[0]} cy={aim[1]} />
      )}
      {aim && hasCross && <Cross at={aim} />}
      {aim && last && (
        <text className="mlv-aid-measure" x={aim[0]} y={aim[1]}>
          {isRoom
            ? sizeOf(last, aim, widthMeters)
            : t("boards.plan.meters", { meters: decimal(wallLength([last, aim], widthMeters)) })}
        </text>
      )}
    </>
  );
}

/**
 * Both forms span the same two opposite corners. Any tool but "roundRoom" gets the rectangle, so
 * the caller has to check for a room tool first.
 */
function roomOutline(tool: PlanTool, a: Point, b: Point): string {
  return tool === "roundRoom" ? smoothPathD(ellipsePoints(a, b), true) : straightPathD(rectPoints(a, b), true);
}

function sizeOf(a: Point, b: Point, widthMeters: number): string {
  const { width, depth } = extentOf([a, b], widthMeters);
  return t("boards.plan.size", { width: decimal(width), depth: decimal(depth) });
}
