import { cutTo, type PdfExportResult, type PdfJob, pdfPage, SKETCH_H, SKETCH_W } from "@marlevo/core";
import { collectPrintCss, type ProjectFont, projectFontCss } from "@marlevo/layout-ui";
import { serializeMap } from "./serializeMap";

export interface MapExportRequest {
  readonly main: SVGSVGElement;
  /** Lies under the map, if it has one. */
  readonly sea?: SVGSVGElement | null | undefined;
  /** Of the file, without extension. */
  readonly name: string;
  readonly format: "png" | "pdf";
  readonly widthPx: number;
  /** Those of the project that the map may be written in. */
  readonly fonts: readonly ProjectFont[];
  readonly send: (job: PdfJob) => Promise<PdfExportResult | null>;
}

/** Hands the map over to be saved as a picture or as a page. null when the author chooses no file. */
export async function exportMap(request: MapExportRequest): Promise<PdfExportResult | null> {
  const { main, sea, name, format, widthPx, fonts, send } = request;
  return send({
    body: pdfPage(serializeMap(main, sea)),
    css: `${collectPrintCss()}\n${projectFontCss(fonts)}`,
    ...MAP_SHEET_MM,
    pages: 1,
    suggestedName: cutTo(name, 200),
    format,
    pngWidthPx: widthPx,
  });
}

const MAP_SHEET_MM = { widthMm: 400, heightMm: (400 * SKETCH_H) / SKETCH_W } as const;
