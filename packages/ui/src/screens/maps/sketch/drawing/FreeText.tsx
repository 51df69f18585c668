/*
 * Draws a free label, straight or bent. Both forms share the same look and differ in how they are
 * placed: a straight text is centred on its point, a bent one runs along an invisible curve from
 * arcPath. The whole group turns about the label's point.
 */
import type { SketchLabel } from "@marlevo/core";
import { memo } from "react";
import { PAPER, TEXT_INK } from "./inks";

interface FreeTextProps {
  readonly label: SketchLabel;
  readonly font: string;
  readonly text: number;
}

/** A text that the author sets by itself. It never hides. */
export const FreeText = memo(function FreeText({ label, font, text }: FreeTextProps) {
  const { id, x, y, angle, spacing, outline, curve } = label;
  const size = label.fontSize * text;
  // The outline is a percentage of the font size: 10 at size 40 gives a stroke of 4. It is painted
  // before the fill, which covers its inner half and leaves the letters their full weight.
  const look = {
    fontFamily: font,
    fontSize: size,
    letterSpacing: spacing,
    textAnchor: "middle",
    fill: label.color || TEXT_INK,
    stroke: outline > 0 ? label.outlineColor || PAPER : "none",
    strokeWidth: (size * outline) / 100,
    strokeLinejoin: "round",
    paintOrder: "stroke",
  } as const;
  // Joins the textPath to its curve, so it has to differ between labels in the same document.
  const curveId = `mlv-curve-${id}`;
  return (
    <g data-item={`label:${id}`} transform={angle ? `rotate(${angle} ${x} ${y})` : undefined}>
      {curve === 0 ? (
        <text x={x} y={y} dominantBaseline="central" {...look}>
          {label.text}
        </text>
      ) : (
        <>
          <path id={curveId} d={arcPath(label, size)} fill="none" />
          <text {...look}>
            <textPath href={`#${curveId}`} startOffset="50%">
              {label.text}
            </textPath>
          </text>
        </>
      )}
    </g>
  );
});

/** The line on which a bent text stands: an arch for a curve above 0, a bowl below. */
function arcPath({ x, y, text, spacing, curve }: SketchLabel, size: number): string {
  const width = Math.max(1, text.length) * (size * 0.6 + spacing);
  const half = Math.max(0.8 * width, 120);
  // The curve peaks at half the height of its control point, hence twice the sag below. Ten
  // letters at size 40 without spacing are about 240 wide, so half is 192; a curve of 50 then
  // rises 52.8 and puts the control point 105.6 above the baseline.
  const sag = (curve / 100) * half * 0.55;
  const baseline = y + 0.35 * size;
  return `M${x - half} ${baseline}Q${x} ${baseline - 2 * sag} ${x + half} ${baseline}`;
}
