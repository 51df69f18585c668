import { cutTo, type LayoutBundle, type PdfJob, type PrintOptions, type SizeMm } from "@marlevo/core";
import { type Flow, type FrameView, framesOnPage, imagePlacement, withBleed } from "@marlevo/layout-engine";
import type { ProjectFont } from "../fonts/useProjectFonts";
import { collectPrintCss } from "./collectPrintCss";
import type { PageRange } from "./pdfRange";
import { projectFontCss } from "./projectFontCss";
import { type PrintedPage, renderPdfPages } from "./renderPdfPages";

/** What the author sees on the pages: the flow is the one of this very bundle, with the whole text. */
export interface BookOnPages {
  readonly bundle: LayoutBundle;
  readonly flow: Flow;
  readonly title: string;
  readonly fonts: readonly ProjectFont[];
}

/** Some pages of a book on their way to a PDF; without print options it is one to read and to share. */
export async function bookPdfJob(
  book: BookOnPages,
  { from, to }: PageRange,
  print: PrintOptions | null,
): Promise<PdfJob> {
  const { flow, fonts } = book;
  const bundle = print ? withBleed(book.bundle, print.bleedMm ?? 0) : book.bundle;
  const pages = bundle.pages.slice(from, to + 1).map((_, index): PrintedPage => {
    const number = from + index + 1;
    return { number, size: bundle.document.defaultPageSize, frames: framesOnPage(bundle, number - 1, flow) };
  });
  const { width, height } = bundle.document.defaultPageSize;
  const isWhole = pages.length === bundle.pages.length;
  return {
    body: await renderPdfPages(pages),
    css: `${collectPrintCss()}\n${projectFontCss(fonts)}`,
    widthMm: width,
    heightMm: height,
    pages: pages.length,
    imageSizes: imageSizesOf(pages.flatMap(({ frames }) => frames)),
    suggestedName: nameOf(book.title.trim() || "Libro", isWhole ? "" : ` (págs. ${from + 1}-${to + 1})`),
    print,
  };
}

const MAX_NAME = 200;

function nameOf(title: string, pages: string): string {
  return cutTo(title, MAX_NAME - pages.length) + pages;
}

/** How large each picture is drawn, with what its frames cut off; the largest counts. */
function imageSizesOf(frames: readonly FrameView[]): Readonly<Record<string, SizeMm>> {
  const sizes: Record<string, SizeMm> = {};
  for (const { content, width, height } of frames) {
    if (content.kind !== "image" || !content.assetId) continue;
    const drawn = imagePlacement({ width, height, imageCrop: content.crop });
    const known = sizes[content.assetId] ?? drawn;
    sizes[content.assetId] = {
      width: Math.max(known.width, drawn.width),
      height: Math.max(known.height, drawn.height),
    };
  }
  return sizes;
}
