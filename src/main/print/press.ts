import { isFontMime, type LoadedImage, type PdfJob, type PrintOptions } from "@marlevo/core";
import type { HiddenPage, HiddenPages } from "../shell/shell";
import { type FindFonts, installedFaces } from "./font/installedFaces";
import { printableFont } from "./font/printableFont";
import { pictureHtml } from "./pictureHtml";
import { pictureOf, preparePicture } from "./preparePicture";
import { ASSETS_PATH, printHtml } from "./printHtml";
import { removeSoftHyphens } from "./removeSoftHyphens";
import type { ReadPages } from "./sentPages";
import { sheetOf } from "./sheet";
import { joined, stretchesOf } from "./stretchesOf";

/** Makes files of what the interface has drawn. `load` gives the project's images and fonts; `signal` ends what nobody wants any more. */
export interface Press {
  printPdf(job: PdfJob, print: Required<PrintOptions> | null, load: LoadAsset, more?: LongBook): Promise<Uint8Array>;
  drawPng(job: PdfJob, widthPx: number, load: LoadAsset, signal?: AbortSignal): Promise<Uint8Array>;
}

export interface LongBook {
  /** Those before the job's own. */
  readonly pages: readonly ReadPages[];
  /** `part` grows to 1. */
  readonly onPrinted: (part: number) => void;
  readonly signal?: AbortSignal;
}

export type LoadAsset = (id: string) => Promise<LoadedImage>;

type FindFile = NonNullable<HiddenPage["resource"]>;

/** The document takes the application's own fonts from `findPageFile`, as the window does. */
export function createPress(pages: HiddenPages, findPageFile: FindFile, findFonts: FindFonts = async () => []): Press {
  function filesOf(load: LoadAsset, prepare = async (file: LoadedImage, _id: string) => file): FindFile {
    return async (path) => {
      if (!path.startsWith(ASSETS_PATH)) return findPageFile(path);
      const id = path.slice(ASSETS_PATH.length);
      const file = await load(id)
        .then(({ bytes }) => pictureOf(bytes))
        .catch(() => null);
      return file ? prepare(file, id).catch(() => file) : NOTHING;
    };
  }

  return {
    async printPdf(
      job,
      print,
      load,
      { pages: sent, onPrinted, signal }: LongBook = { pages: [], onPrinted: () => {} },
    ) {
      const sheet = sheetOf({ width: job.widthMm, height: job.heightMm }, print ?? { bleedMm: 0, marks: false });
      const fonts = new Map<string, Promise<LoadedImage>>(); // each stretch of the book asks for them anew
      const prepare = async (file: LoadedImage, id: string) => {
        if (!isFontMime(file.mime))
          return print ? preparePicture(file, { ...print, size: job.imageSizes?.[id] }) : file;
        const font = fonts.get(id) ?? printableFont(file.bytes).then((bytes) => ({ ...file, bytes }));
        fonts.set(id, font);
        return font;
      };
      const title = print?.title ?? job.suggestedName;
      const installed = await installedFaces(job.installedFonts ?? [], findFonts);
      const css = `${installed.css}\n${job.css}`;
      const lots = job.body === "" ? sent : [...sent, async () => job.body];
      const bodies = print ? stretchesOf(lots) : [joined(lots)];
      const documents = bodies.map((read) => async () => {
        const body = await read();
        return printHtml({ ...job, css, body }, title, sheet, print?.blackText ? "#000" : undefined);
      });
      // What they take to read a PDF is large, and the start need not wait for it.
      const { finishPrintPdf, readStretch } = await import("./finishPrintPdf");
      const { joinStretches } = await import("./joinStretches");
      let whole: Uint8Array = new Uint8Array();
      const stretches = joinStretches();
      let printed = 0;
      await pages.printToPdfs(documents, {
        resource: filesOf(async (id) => installed.files.get(id) ?? load(id), prepare),
        prepare: removeSoftHyphens,
        forPaper: print !== null,
        signal,
        async take(pdf, index) {
          onPrinted(++printed / documents.length);
          if (print) await stretches.add(await readStretch(pdf, print), index);
          else whole = pdf;
        },
      });
      return print ? finishPrintPdf(stretches.whole(), print, sheet) : whole;
    },
    drawPng(job, widthPx, load, signal) {
      const size = { width: widthPx, height: Math.max(1, Math.round((widthPx * job.heightMm) / job.widthMm)) };
      return pages.drawPng(() => pictureHtml(job, size, filesOf(load)), signal);
    },
  };
}

/** Stands for a picture that is missing, where a browser would draw the sign of a broken one. */
const NOTHING = {
  mime: "image/gif",
  bytes: Buffer.from("R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==", "base64"),
};
