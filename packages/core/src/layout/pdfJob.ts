import type { SizeMm } from "./layoutBundle";

/** Stands before the id of a project's image or font wherever a print job names one. The back end puts the file there. */
export const ASSET_MARK = "mlv-asset://";

/** The class of a section that becomes a sheet. */
export const PDF_PAGE = "mlv-pdf-page";

export function pdfPage(markup: string): string {
  return `${PAGE_START}${markup}</section>`;
}

const PAGE_START = `<section class="${PDF_PAGE}">`;

/** The window stands still while a message is made, and a long book is too much for one. */
export const PAGES_SENT_AT_ONCE = 25;

/** Laid-out pages on their way to a PDF, or one drawing on its way to a PNG. */
export interface PdfJob {
  /** The pages' markup; each in a section of its own; the project's images stand in it as `ASSET_MARK` and their id. */
  readonly body: string;
  /** Pages that were sent before, `PAGES_SENT_AT_ONCE` to a name. They come first. */
  readonly sentPages?: readonly string[];
  readonly css: string;
  /** The families that neither the application nor the project has. */
  readonly installedFonts?: readonly string[];
  readonly widthMm: number;
  readonly heightMm: number;
  readonly pages: number;
  /** How large each picture is drawn, as a whole and where it is largest. One that is missing here keeps all its pixels. */
  readonly imageSizes?: Readonly<Record<string, SizeMm>>;
  /** Without extension. */
  readonly suggestedName: string;
  readonly print?: PrintOptions | null;
  readonly format?: "pdf" | "png";
  readonly pngWidthPx?: number;
}

export interface PrintOptions {
  readonly bleedMm?: number;
  readonly marks?: boolean;
  readonly blackText?: boolean;
  readonly grayscale?: boolean;
  readonly imagePpi?: number;
  readonly lang?: string;
  readonly title?: string;
}

export interface PdfProgress {
  readonly printed: number;
  readonly pages: number;
}

export interface PdfExportResult {
  readonly path: string;
  readonly pages: number;
}
