import { ASSET_MARK, pdfPage, type SizeMm } from "@marlevo/core";
import type { FrameView } from "@marlevo/layout-engine";
import { renderToStaticMarkup } from "react-dom/server";
import { PageSheet } from "../pages/PageSheet";

export interface PrintedPage {
  /** From 1. */
  readonly number: number;
  readonly size: SizeMm;
  readonly frames: readonly FrameView[];
}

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
    sections.push(pdfPage(markupOf(page)));
  }
  return sections.join("");
}

function markupOf({ size, ...page }: PrintedPage): string {
  return renderToStaticMarkup(<PageSheet {...page} geometry={size} imageUrl={(id) => ASSET_MARK + id} />);
}
