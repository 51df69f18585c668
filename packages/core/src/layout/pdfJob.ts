import type { SizeMm } from "./layoutBundle";

/** Laid-out pages on their way to a PDF, or one drawing on its way to a PNG. */
export interface PdfJob {
  /** The pages' markup; the project's images stand in it as "mlv-asset://" and their id. */
  readonly body: string;
  readonly css: string;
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

export interface PdfExportResult {
  readonly path: string;
  readonly pages: number;
}
