import type { SketchMark } from "@marlevo/core";
import { memo } from "react";
import { markGlyph } from "../../glyphs/markGlyphs";
import { ICON_INK, PAPER } from "./inks";
import { MapText } from "./MapText";

interface MarkProps {
  readonly mark: SketchMark;
  /** The side of its icon, in map units. */
  readonly size: number;
  /** That of its ficha, if it has one. */
  readonly name: string;
  readonly font: string;
  readonly text: number;
  /** It has a map of its own. */
  readonly opens: boolean;
}

/** The icon of a place stands on its point, with the name below. */
export const Mark = memo(function Mark({ mark, size, name, font, text, opens }: MarkProps) {
  const { id, x, y, kind, angle, nameSize } = mark;
  const { d, fillRule } = markGlyph(kind);
  const ink = mark.color || ICON_INK;
  return (
    <g data-item={`mark:${id}`} transform={`translate(${x} ${y})`}>
      <g transform={angle ? `rotate(${angle})` : undefined}>
        <rect x={-size / 2} y={-size} width={size} height={1.1 * size} fill="transparent" />
        <g
          transform={`translate(${-size / 2} ${-0.92 * size}) scale(${size / 24})`}
          strokeLinejoin="round"
          strokeLinecap="round"
          pointerEvents="none"
        >
          {/* Without its fill rule, so that a mountain hides what lies behind it. */}
          <path d={d} fill={PAPER} stroke={PAPER} strokeWidth={120 / size} opacity={0.85} />
          <path d={d} fillRule={fillRule} fill={ink} stroke={ink} strokeWidth={0.8} />
        </g>
        {opens && <Badge size={size} />}
      </g>
      {name && (
        <MapText y={0.95 * nameSize * text + 4} size={nameSize * text} font={font} outline={0.25}>
          {name}
        </MapText>
      )}
    </g>
  );
});

/** Says that a double click goes inside. */
function Badge({ size }: { readonly size: number }) {
  return (
    <g data-export-skip="" transform={`translate(${size / 2} ${-size})`}>
      <circle r={0.2 * size} fill="var(--mlv-page-accent)" stroke="var(--mlv-page-sheet)" strokeWidth={1.5} />
      <path
        d={`M${-0.09 * size} ${-0.04 * size}L0 ${0.06 * size}L${0.09 * size} ${-0.04 * size}`}
        fill="none"
        stroke="var(--mlv-page-sheet)"
        strokeWidth={0.045 * size}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </g>
  );
}
