import { FURNITURE_COLOR, FURNITURE_SIZE, type FurnitureKind } from "@marlevo/core";
import { memo } from "react";
import { PARTS, type PartRole } from "./parts";

export interface FurnitureGlyphProps {
  readonly kind: FurnitureKind;
  readonly color: string;
  /** The width of its outline, in hundredths of its box. */
  readonly stroke: number;
}

/** A piece of furniture from above, in a box of 100 × 100. */
export const FurnitureGlyph = memo(function FurnitureGlyph({ kind, color, stroke }: FurnitureGlyphProps) {
  return PARTS[kind].map(([role, path], index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a kind never change
    <path key={index} d={path} {...paint(role, color, stroke)} />
  ));
});

/** A piece with its real proportions, for lists. */
export function FurniturePreview({ kind }: { readonly kind: FurnitureKind }) {
  const [width, length] = FURNITURE_SIZE[kind];
  const longest = Math.max(width, length);
  const [across, down] = [width / longest, length / longest];
  return (
    <svg viewBox="-4 -4 108 108" aria-hidden="true">
      <g transform={`translate(${50 - 50 * across} ${50 - 50 * down}) scale(${across} ${down})`}>
        <FurnitureGlyph kind={kind} color={FURNITURE_COLOR[kind]} stroke={3} />
      </g>
    </svg>
  );
}

/** The colours are those of the paper, the same in every theme, and stand on the parts so that a saved picture has them too. */
function paint(role: PartRole, color: string, stroke: number) {
  switch (role) {
    case "body":
      return { fill: color, stroke: INK, strokeOpacity: 0.85, strokeWidth: stroke, strokeLinejoin: "round" } as const;
    case "dark":
      return { fill: INK, fillOpacity: 0.3 };
    case "light":
      return { fill: "#ffffff", fillOpacity: 0.5 };
    case "ink":
      return { fill: INK, fillOpacity: 0.85 };
    case "line":
      return {
        fill: "none",
        stroke: INK,
        strokeOpacity: 0.7,
        strokeWidth: 0.8 * stroke,
        strokeLinecap: "round",
        strokeLinejoin: "round",
      } as const;
  }
}

const INK = "#3b3326";
