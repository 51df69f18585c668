/*
 * Connects the book on screen with the PDF dialog. It works out chapter starts, warnings and the
 * default bleed from the bundle, the flow and the manuscript. The dialog is mounted only while
 * `pdf.opened` is set, so each opening starts with fresh choices. On export the whole job is built
 * by bookPdfJob first, and only then does onExport get it together with the progress callback.
 */
import type { Exported, LayoutBundle, LayoutStyles, PdfExportResult, PdfJob, PdfProgress } from "@marlevo/core";
import { chapterPages, type Flow, framesOnPage, type ManuscriptSource, untitledChapters } from "@marlevo/layout-engine";
import { useMemo } from "react";
import { fontsWithoutBold } from "../fonts/fontsWithoutBold";
import { missingFonts } from "../fonts/missingFonts";
import { isCutOff } from "../frames/isCutOff";
import { useLabels } from "../workspace/labels";
import { type BookOnPages, bookPdfJob, type SendPages } from "./bookPdfJob";
import { PdfDialog } from "./PdfDialog";
import type { PdfDoor } from "./usePdf";

export type ExportPdf = (
  job: PdfJob,
  onProgress: (progress: PdfProgress) => void,
) => Promise<Exported<PdfExportResult>>;

interface BookPdfProps {
  readonly pdf: PdfDoor;
  readonly book: BookOnPages;
  /**
   * While it is null, no chapter is reported as untitled.
   */
  readonly source: ManuscriptSource | null;
  /** The page at which the author is, from 0. */
  readonly page: number;
  readonly onExport: ExportPdf;
  readonly sendPages: SendPages;
}

export function BookPdf({ pdf, ...props }: BookPdfProps) {
  return pdf.opened && <OpenedPdf {...props} pdf={pdf} />;
}

function OpenedPdf({ pdf, book, source, page, onExport, sendPages }: BookPdfProps) {
  const labels = useLabels();
  const { bundle, flow, title } = book;
  // The larger of the top and outside bleed is offered: 3 and 5 give 5.
  const { bleed } = bundle.document;
  // The useMemo calls among the props are hooks like any others, so they must run on each render
  // and in the same order; none may go behind a condition.
  return (
    <PdfDialog
      count={bundle.pages.length}
      active={page}
      titlePages={[...chapterPages(flow, bundle.styles).keys()]}
      labels={labels.pdf}
      documentTitle={title.trim() || "Libro"}
      defaultBleedMm={Math.max(bleed.top, bleed.outside)}
      initialScope={pdf.opened === "book" ? "book" : undefined}
      cutOffPages={useMemo(() => cutOffPages(bundle, flow), [bundle, flow])}
      untitledChapters={useMemo(() => untitledNames(source, bundle.styles), [source, bundle.styles])}
      missingFonts={useMemo(() => missingFonts(bundle.styles), [bundle.styles])}
      fontsWithoutBold={useMemo(() => fontsWithoutBold(bundle.styles, flow.blocks), [bundle.styles, flow.blocks])}
      isReady={pdf.isReady}
      onExport={async (range, print, onProgress) =>
        onExport(await bookPdfJob(book, range, print, sendPages), onProgress)
      }
      onClose={pdf.close}
    />
  );
}

function untitledNames(source: ManuscriptSource | null, styles: LayoutStyles): readonly string[] {
  return source ? untitledChapters(source, styles).map(({ name }) => name) : [];
}

function cutOffPages(bundle: LayoutBundle, flow: Flow): readonly number[] {
  return bundle.pages.flatMap(({ frames }, page) => {
    // Spares pages without a text frame the costlier look at their frames.
    if (!frames.some(({ text }) => text)) return [];
    // Only frames whose origin is the page itself count, so text cut off in another one gives no
    // warning here.
    const own = framesOnPage(bundle, page, flow).filter(({ origin }) => origin === "page");
    return own.some(isCutOff) ? [page] : [];
  });
}
