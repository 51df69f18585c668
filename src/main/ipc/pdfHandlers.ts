import { type FileSystemPort, isTextUpTo, joinPath, type PdfJob, type ProjectService } from "@marlevo/core";
import { fileNameFrom } from "../fileNameFrom";
import type { Press } from "../print/press";
import { soundPrintOptions, within } from "../print/printOptions";
import { createSentPages } from "../print/sentPages";
import type { Dialogs, Folders } from "../shell/shell";
import { expectObject } from "./checks";
import type { Handlers } from "./handlers";
import { putFile } from "./putFile";

interface PdfHandlersNeeds {
  readonly projects: ProjectService;
  readonly dialogs: Dialogs;
  readonly folders: Folders;
  readonly files: FileSystemPort;
  readonly press: Press;
}

type PdfHandlers = Handlers<"export:pdf" | "export:pdf-pages">;

export function pdfHandlers({ projects, dialogs, folders, files, press }: PdfHandlersNeeds): PdfHandlers {
  const sent = createSentPages();
  return {
    "export:pdf-pages": async ([markup]) => {
      if (!isTextUpTo(LONGEST_BODY, markup)) throw new TypeError("PDF inválido");
      return sent.keep(markup);
    },
    "export:pdf": async ([given], caller) => {
      const job = expectJob(given);
      const pages = sent.find(job.sentPages ?? []);
      sent.clear();
      const print = job.print ? soundPrintOptions(expectObject(job.print, "PDF de imprenta")) : null;
      const isPng = job.format === "png";
      const extension = isPng ? "png" : "pdf";
      const { loadImage, making } = projects.current;
      const wanted = new AbortController();
      const { signal } = wanted;
      // A book or a large picture takes seconds, which pass while the author chooses its place.
      const drawn = isPng
        ? press.drawPng(job, Math.round(within(job.pngWidthPx, 500, 8000, 3000)), loadImage, signal)
        : press.printPdf(job, print, loadImage, {
            pages,
            onPrinted: (part) =>
              caller.send("export:pdf-progress", { printed: Math.round(part * job.pages), pages: job.pages }),
            signal,
          });
      drawn.catch(() => {}); // heard below, unless the author wants none
      const path = await dialogs.saveFile({
        title: isPng ? "Exportar a imagen" : "Exportar a PDF",
        filter: { name: isPng ? "Imagen PNG" : "Documento PDF", extensions: [extension] },
        proposedPath: joinPath(folders.documents, `${fileNameFrom(job.suggestedName)}.${extension}`),
      });
      if (path === null) {
        wanted.abort();
        return null;
      }
      await making(drawn.then((bytes) => putFile(files, joinPath(path), bytes)));
      return { path, pages: isPng ? 1 : job.pages };
    },
  };
}

const LONGEST_BODY = 400_000_000;

function expectJob(value: unknown): PdfJob {
  const job = expectObject<PdfJob>(value, "PDF");
  const { body, css, suggestedName, widthMm, heightMm, pages, sentPages = [], installedFonts = [] } = job;
  const isSound =
    isTextUpTo(LONGEST_BODY, body) &&
    Array.isArray(sentPages) &&
    (body !== "" || sentPages.length > 0) &&
    isTextUpTo(8_000_000, css) &&
    isTextUpTo(200, suggestedName) &&
    Array.isArray(installedFonts) &&
    installedFonts.length <= 100 &&
    installedFonts.every((family) => isTextUpTo(200, family)) &&
    [widthMm, heightMm].every((length) => length >= 20 && length <= 2000) &&
    Number.isInteger(pages) &&
    pages >= 1;
  if (!isSound) throw new TypeError("PDF inválido");
  return job;
}
