/*
 * Defines the repeating patterns for floor materials and gives out the references to them.
 * RoomShape asks floorPattern for a fill and lays it over the room's colour. The reference
 * resolves only while PlanPatterns is drawn in the same document, which PlanDrawing sees to.
 */
import type { FloorMaterial } from "@marlevo/core";
import { TEXT_INK as INK } from "../../sketch/drawing/inks";

/** The floors that are more than a colour. Boards and tiles keep their size whatever the room's. */
export function PlanPatterns() {
  // Straight lines sit on half units because a stroke of the default width 1 then lies wholly
  // inside its tile. At 0 half of it would be cut off.
  return (
    <defs>
      <Pattern material="wood" width={64} height={16} lines="M0 0.5H64M0 8.5H64M22 0.5V8.5M52 8.5V16" />
      <Pattern material="tile" width={24} height={24} lines="M0.5 0V24M0 0.5H24" />
      <Pattern material="stone" width={44} height={32} lines="M0 10.5H26M26 21.5H44M0 31.5H12M26 0V10.5M12 10.5V32" />
      <pattern id={patternId("carpet")} width={8} height={8} patternUnits="userSpaceOnUse">
        <circle cx={2} cy={2} r={0.9} fill={INK} fillOpacity={0.2} />
        <circle cx={6} cy={6} r={0.9} fill={INK} fillOpacity={0.2} />
      </pattern>
      <Pattern material="grass" width={20} height={20} lines="M4 12 6 6 8 12M13 6 14.5 2 16 6" opacity={0.3} />
    </defs>
  );
}

/** Nothing lies over a plain floor. */
export function floorPattern(material: FloorMaterial): string | undefined {
  return material === "plain" ? undefined : `url(#${patternId(material)})`;
}

interface PatternProps {
  readonly material: FloorMaterial;
  readonly width: number;
  readonly height: number;
  readonly lines: string;
  readonly opacity?: number;
}

function Pattern({ material, width, height, lines, opacity = 0.22 }: PatternProps) {
  return (
    <pattern id={patternId(material)} width={width} height={height} patternUnits="userSpaceOnUse">
      <path d={lines} fill="none" stroke={INK} strokeOpacity={opacity} />
    </pattern>
  );
}

/**
 * Definition and reference both get their id here, so they can't drift apart.
 */
function patternId(material: FloorMaterial): string {
  return `mlv-plan-${material}`;
}
