import { ellipsePoints, extentOf, type Point, rectPoints, smoothPathD, straightPathD, wallLength } from "@marlevo/core";
import { t } from "../../../i18n/t";
import { decimal } from "../desk/decimal";
import { isOpeningTool, isRoomTool, type PlanTool } from "./tools";

interface DraftAidsProps {
  readonly tool: PlanTool;
  readonly points: readonly Point[];
  /** Where the next point would be. */
  readonly aim: Point | undefined;
  /** The arrow keys move a cross. */
  readonly hasCursor: boolean;
  readonly widthMeters: number;
}

/** What is not yet built, with its measures. */
export function DraftAids({ tool, points, aim, hasCursor, widthMeters }: DraftAidsProps) {
  const last = points[points.length - 1];
  const isRoom = isRoomTool(tool);
  return (
    <>
      {isRoom && last && aim && <path className="mlv-aid mlv-aid--outline" d={roomOutline(tool, last, aim)} />}
      {!isRoom && last && (
        <path className="mlv-aid mlv-aid--draft" d={straightPathD(aim ? [...points, aim] : points, false)} />
      )}
      {!isRoom &&
        points.map(([x, y], place) => (
          <circle
            // biome-ignore lint/suspicious/noArrayIndexKey: points only come and go at the end
            key={place}
            className={tool === "floor" && place === 0 && points.length >= 3 ? CLOSING : "mlv-aid mlv-aid--dot"}
            cx={x}
            cy={y}
          />
        ))}
      {aim && isOpeningTool(tool) && (
        <circle className="mlv-aid mlv-aid--dot mlv-aid--target" cx={aim[0]} cy={aim[1]} />
      )}
      {aim && hasCursor && (
        <g transform={`translate(${aim.join(" ")})`}>
          <circle className="mlv-aid mlv-aid--dot mlv-aid--closing" />
          <rect className="mlv-aid-across" />
          <rect className="mlv-aid-down" />
        </g>
      )}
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

const CLOSING = "mlv-aid mlv-aid--dot mlv-aid--closing";

function roomOutline(tool: PlanTool, a: Point, b: Point): string {
  return tool === "roundRoom" ? smoothPathD(ellipsePoints(a, b), true) : straightPathD(rectPoints(a, b), true);
}

function sizeOf(a: Point, b: Point, widthMeters: number): string {
  const { width, depth } = extentOf([a, b], widthMeters);
  return t("boards.plan.size", { width: decimal(width), depth: decimal(depth) });
}
