import type { SVGAttributes } from "react";
import { PAPER, TEXT_INK } from "./inks";

interface MapTextProps extends SVGAttributes<SVGTextElement> {
  readonly size: number;
  readonly font: string;
  /** As a part of the size. */
  readonly outline: number;
}

/** The name of something on a map. It hides while it is too small to be read: the stage looks for its mark. */
export function MapText({ size, font, outline, ...rest }: MapTextProps) {
  return (
    <text
      data-lod={size}
      textAnchor="middle"
      fontFamily={font}
      fontSize={size}
      fill={TEXT_INK}
      stroke={PAPER}
      strokeWidth={size * outline}
      strokeLinejoin="round"
      paintOrder="stroke"
      pointerEvents="none"
      {...rest}
    />
  );
}
