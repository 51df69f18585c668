import type { Size, Spot } from "@marlevo/core";
import { memo } from "react";
import { t } from "../../../../i18n/t";
import { nameInBox } from "./nameInBox";

interface ThingProps {
  readonly id: string;
  readonly name: string;
  readonly place: Spot;
  readonly box: Size;
  readonly chosen: boolean;
}

export const Thing = memo(function Thing({ id, name, place, box, chosen }: ThingProps) {
  const { lines, sizePx } = nameInBox(name, box);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a drawing has no buttons of its own
    <g
      role="button"
      tabIndex={0}
      data-thing={id}
      aria-label={t("boards.graph.node", { label: name })}
      aria-pressed={chosen}
      className="mlv-thing"
    >
      {lines.join(" ") !== name && <title>{name}</title>}
      <rect {...cornerOf(place, box)} {...box} rx="4" />
      {lines.map((line, i) => (
        <text key={line} {...place} dy={(i - (lines.length - 1) / 2 + MIDDLE_OF_LETTERS) * sizePx} fontSize={sizePx}>
          {line}
        </text>
      ))}
    </g>
  );
});

// Not by a transform: the engine would keep a layer for each of hundreds of things, and sort them at every frame of a drag.
export function cornerOf({ x, y }: Spot, { width, height }: Size): Spot {
  return { x: x - width / 2, y: y - height / 2 };
}

/** Above the line that they stand on. */
const MIDDLE_OF_LETTERS = 0.35;
