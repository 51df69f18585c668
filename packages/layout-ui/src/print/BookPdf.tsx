import type { Exported, PdfExportResult, PdfJob } from "@marlevo/core";
import { chapterPages } from "@marlevo/layout-engine";
import { useLabels } from "../workspace/labels";
import { type BookOnPages, bookPdfJob } from "./bookPdfJob";
import { PdfDialog } from "./PdfDialog";
import type { PdfDoor } from "./usePdf";

interface BookPdfProps {
  readonly pdf: PdfDoor;
  readonly book: BookOnPages;
  /** The page at which the author is, from 0. */
  readonly page: number;
  readonly onExport: (job: PdfJob) => Promise<Exported<PdfExportResult>>;
}

export function BookPdf({ pdf, book, page, onExport }: BookPdfProps) {
  const labels = useLabels();
  if (!pdf.opened) return null;
  const { bundle, flow, title } = book;
  const { bleed } = bundle.document;
  return (
    <PdfDialog
      count={bundle.pages.length}
      active={page}
      titlePages={[...chapterPages(flow, bundle.styles).keys()]}
      labels={labels.pdf}
      documentTitle={title.trim() || "Libro"}
      defaultBleedMm={Math.max(bleed.top, bleed.outside)}
      initialScope={pdf.opened === "book" ? "book" : undefined}
      isReady={pdf.isReady}
      onExport={async (range, print) => onExport(await bookPdfJob(book, range, print))}
      onClose={pdf.close}
    />
  );
}
