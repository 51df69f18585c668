import type { PrintOptions, SizeMm } from "@marlevo/core";

/** What a printer gets: the page, the bleed around it that is cut off, and beyond it a band for the crop marks. In millimetres. */
export interface Sheet extends SizeMm {
  readonly page: SizeMm;
  readonly bleed: number;
  /** From the edge of the sheet to that of the page. */
  readonly inset: number;
}

const MARKS_BAND_MM = 8;

export function sheetOf(page: SizeMm, { bleedMm, marks }: Pick<Required<PrintOptions>, "bleedMm" | "marks">): Sheet {
  const inset = bleedMm + (marks ? MARKS_BAND_MM : 0);
  return { page, bleed: bleedMm, inset, width: page.width + 2 * inset, height: page.height + 2 * inset };
}
