import type { SizeMm } from "@marlevo/core";
import type { FrameView } from "@marlevo/layout-engine";
import { renderToStaticMarkup } from "react-dom/server";
import { PageSheet } from "../pages/PageSheet";

export interface PrintedPage {
  /** From 1. */
  readonly number: number;
  readonly size: SizeMm;
  readonly frames: readonly FrameView[];
}

/** Stands before the id of a project's image or font wherever a print job names one. The back end puts the file there. */
export const ASSET_MARK = "mlv-asset://";

/** So long the window may stand still while pages are made. */
const STEP_MS = 30;

/** The markup of the pages, as the screen draws them, each in a section that becomes a sheet. */
export async function renderPdfPages(pages: readonly PrintedPage[]): Promise<string> {
  const sections: string[] = [];
  let restedAt = Number.NEGATIVE_INFINITY;
  for (const page of pages) {
    if (performance.now() - restedAt > STEP_MS) {
      await new Promise((rested) => setTimeout(rested));
      restedAt = performance.now();
    }
    sections.push(`<section class="mlv-pdf-page">${markupOf(page)}</section>`);
  }
  return sections.join("");
}

function markupOf({ size, ...page }: PrintedPage): string {
  return renderToStaticMarkup(<PageSheet {...page} geometry={size} imageUrl={(id) => ASSET_MARK + id} />);
}
