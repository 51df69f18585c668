/*
 * Draws one piece of furniture as a glyph in a 100 by 100 box, which the transform centres, scales
 * to the size from itemSize, turns and moves to the item's place. The label stands outside that
 * group, so it is neither turned nor stretched.
 */
import { type FurnitureItem, itemColor, itemSize, unitsPerMeter } from "@marlevo/core";
import { memo } from "react";
import { FurnitureGlyph } from "../../furniture/FurnitureGlyph";
import { PlanText } from "./PlanText";

interface FurnitureProps {
  readonly item: FurnitureItem;
  readonly widthMeters: number;
}

/** A piece at its real size, with an outline that is equally wide on all of them. */
export const Furniture = memo(function Furniture({ item, widthMeters }: FurnitureProps) {
  const { id, kind, x, y, angle, label } = item;
  const [width, length] = itemSize(item, widthMeters);
  const [across, down] = [width / 100, length / 100];
  // Divided by the smaller scale to undo the shrinking: a 50 by 200 piece has scales 0.5 and 2, so
  // 1.4 / 0.5 gives 2.8, which is 1.4 again once halved.
  const stroke = Math.max(0.5, 1.4 / Math.max(0.05, Math.min(across, down)));
  const size = Math.max(9, 0.45 * unitsPerMeter(widthMeters));
  return (
    <g data-item={`item:${id}`}>
      <g transform={`translate(${x} ${y}) rotate(${angle}) scale(${across} ${down}) translate(-50 -50)`}>
        <rect width={100} height={100} fill="transparent" />
        <FurnitureGlyph kind={kind} color={itemColor(item)} stroke={stroke} />
      </g>
      {label && (
        <PlanText x={x} y={y + Math.max(width, length) / 2 + size / 2 + 4} size={size} pointerEvents="none">
          {label}
        </PlanText>
      )}
    </g>
  );
});
