import type { SVGAttributes } from "react";
import { fontCss, PAPER, TEXT_INK } from "../../sketch/drawing/inks";

interface PlanTextProps extends SVGAttributes<SVGTextElement> {
  readonly size: number;
}

/** Words on the plan. A rim of paper keeps them legible over whatever they lie on. */
export function PlanText({ size, ...rest }: PlanTextProps) {
  return (
    <text
      textAnchor="middle"
      dominantBaseline="central"
      fontFamily={fontCss("", "")}
      fontSize={size}
      fill={TEXT_INK}
      stroke={PAPER}
      strokeWidth={0.14 * size}
      strokeLinejoin="round"
      paintOrder="stroke"
      {...rest}
    />
  );
}
