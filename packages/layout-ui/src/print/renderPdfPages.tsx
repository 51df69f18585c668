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

/** The markup of the pages, as the screen draws them, each in a section that becomes a sheet. */
export function renderPdfPages(pages: readonly PrintedPage[]): string {
  return pages.map((page) => `<section class="mlv-pdf-page">${markupOf(page)}</section>`).join("");
}

function markupOf({ size, ...page }: PrintedPage): string {
  return renderToStaticMarkup(<PageSheet {...page} geometry={size} imageUrl={(id) => ASSET_MARK + id} />);
}
