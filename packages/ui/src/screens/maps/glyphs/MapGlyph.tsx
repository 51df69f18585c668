import type { MarkKind } from "@marlevo/core";
import { markGlyph } from "./markGlyphs";

export interface MapGlyphProps {
  readonly kind: MarkKind;
  /** In screen pixels. */
  readonly size: number;
}

/** The icon of a place in a palette, in the colour of the text around it. */
export function MapGlyph({ kind, size }: MapGlyphProps) {
  return (
    <svg
      viewBox="0 0 24 24"
      width={size}
      height={size}
      fill="currentColor"
      stroke="currentColor"
      strokeWidth="0.8"
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      <path {...markGlyph(kind)} />
    </svg>
  );
}
