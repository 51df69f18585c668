import {
  cutTo,
  type LayoutBundle,
  PAGES_SENT_AT_ONCE,
  type PdfJob,
  type PrintOptions,
  type SizeMm,
} from "@marlevo/core";
import { type Flow, type FrameView, framesOnPage, imagePlacement, withBleed } from "@marlevo/layout-engine";
import { findBundledFont } from "../fonts/bundledFonts";
import { familiesOf } from "../fonts/familiesOf";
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

/** Takes pages to the back end, which names them. */
export type SendPages = (markup: string) => Promise<string>;

/** Some pages of a book on their way to a PDF; without print options it is one to read and to share. */
export async function bookPdfJob(
  book: BookOnPages,
  { from, to }: PageRange,
  print: PrintOptions | null,
  send: SendPages,
): Promise<PdfJob> {
  const { flow, fonts } = book;
  const bundle = print ? withBleed(book.bundle, print.bleedMm ?? 0) : book.bundle;
  const size = bundle.document.defaultPageSize;
  const isOwn = (family: string) => fonts.some((font) => font.family.toLowerCase() === family.toLowerCase());
  const end = Math.min(to + 1, bundle.pages.length);
  const isWhole = end - from === bundle.pages.length;
  const sentPages: string[] = [];
  const pictures: FrameView[] = [];
  for (let start = from; start < end; start += PAGES_SENT_AT_ONCE) {
    const count = Math.min(PAGES_SENT_AT_ONCE, end - start);
    const pages = Array.from({ length: count }, (_, index): PrintedPage => {
      return { number: start + index + 1, size, frames: framesOnPage(bundle, start + index, flow) };
    });
    pictures.push(...pages.flatMap(({ frames }) => frames.filter(({ content }) => content.kind === "image")));
    sentPages.push(await send(await renderPdfPages(pages)));
  }
  return {
    body: "",
    sentPages,
    css: `${collectPrintCss()}\n${projectFontCss(fonts)}`,
    installedFonts: familiesOf(bundle.styles).filter((family) => !findBundledFont(family) && !isOwn(family)),
    widthMm: size.width,
    heightMm: size.height,
    pages: end - from,
    imageSizes: imageSizesOf(pictures),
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
