import { type FileSystemPort, isTextUpTo, joinPath, type PdfJob, type ProjectService } from "@marlevo/core";
import { fileNameFrom } from "../fileNameFrom";
import type { Press } from "../print/press";
import { soundPrintOptions, within } from "../print/printOptions";
import type { Dialogs, Folders } from "../shell/shell";
import { expectObject } from "./checks";
import type { Handlers } from "./handlers";

interface PdfHandlersNeeds {
  readonly projects: ProjectService;
  readonly dialogs: Dialogs;
  readonly folders: Folders;
  readonly files: FileSystemPort;
  readonly press: Press;
}

export function pdfHandlers({ projects, dialogs, folders, files, press }: PdfHandlersNeeds): Handlers<"export:pdf"> {
  return {
    "export:pdf": async ([given]) => {
      const job = expectJob(given);
      const print = job.print ? soundPrintOptions(expectObject(job.print, "PDF de imprenta")) : null;
      const isPng = job.format === "png";
      const extension = isPng ? "png" : "pdf";
      const { loadImage, making } = projects.current;
      const path = await dialogs.saveFile({
        title: isPng ? "Exportar a imagen" : "Exportar a PDF",
        filter: { name: isPng ? "Imagen PNG" : "Documento PDF", extensions: [extension] },
        proposedPath: joinPath(folders.documents, `${fileNameFrom(job.suggestedName)}.${extension}`),
      });
      if (path === null) return null;
      const drawn = isPng
        ? press.drawPng(job, Math.round(within(job.pngWidthPx, 500, 8000, 3000)), loadImage)
        : press.printPdf(job, print, loadImage);
      await making(drawn.then((bytes) => files.writeBytesAtomic(joinPath(path), bytes)));
      return { path, pages: isPng ? 1 : job.pages };
    },
  };
}

function expectJob(value: unknown): PdfJob {
  const job = expectObject<PdfJob>(value, "PDF");
  const { body, css, suggestedName, widthMm, heightMm, pages } = job;
  const isSound =
    isTextUpTo(400_000_000, body) &&
    body !== "" &&
    isTextUpTo(8_000_000, css) &&
    isTextUpTo(200, suggestedName) &&
    [widthMm, heightMm].every((length) => length >= 20 && length <= 2000) &&
    Number.isInteger(pages) &&
    pages >= 1;
  if (!isSound) throw new TypeError("PDF inválido");
  return job;
}
