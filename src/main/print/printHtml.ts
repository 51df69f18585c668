import { ASSET_MARK, PDF_PAGE, type PdfJob } from "@marlevo/core";
import { APP_URL } from "../../shared/appUrl";
import type { Sheet } from "./sheet";

/** The document holds nothing but the job, and may load only what the application itself gives it. */
const POLICY = `default-src 'none'; style-src 'unsafe-inline'; font-src ${APP_URL} data:; img-src ${APP_URL} data:`;

/** Where the project's images and fonts lie for the document: a picture on many pages is loaded and printed from one file. */
export const ASSETS_PATH = "/recursos/";

/** Each page on a sheet of its own. What reaches past the page is cut at the bleed. */
export function printHtml(job: PdfJob, title: string, { page, bleed, inset, width, height }: Sheet, ink = ""): string {
  return documentOf(
    job,
    title,
    `@page { size: ${mm(width)} ${mm(height)}; margin: 0 }
    html, body { margin: 0 }
    .${PDF_PAGE} {
      box-sizing: border-box; width: ${mm(width)}; height: ${mm(height)}; padding: ${mm(inset)};
      contain: size layout; overflow: hidden; break-after: page; break-inside: avoid; ${ink && `--mlv-page-ink: ${ink};`}
    }
    .${PDF_PAGE}:last-child { break-after: auto }
    .${PDF_PAGE} > * { width: ${mm(page.width)}; height: ${mm(page.height)}; clip-path: inset(${mm(-bleed)}) }
    .${PDF_PAGE} > .mlv-page { background: none }`,
  );
}

function documentOf({ body, css }: PdfJob, title: string, layout: string): string {
  const content = `<style>${withoutEnd(css)}</style><style>${layout}</style></head><body>${body}</body></html>`;
  return `<!doctype html><html lang="es"><head><meta charset="utf-8">
    <meta http-equiv="Content-Security-Policy" content="${POLICY}"><title>${escapeHtml(title)}</title>
    ${content.replaceAll(ASSET_MARK, new URL(ASSETS_PATH, APP_URL).href)}`;
}

/** A font may be called "</style>", and what follows would be markup. For a style sheet both ways of writing are one. */
function withoutEnd(css: string): string {
  return css.replaceAll("</", "<\\/");
}

function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}

function mm(length: number): string {
  return `${Number(length.toFixed(3))}mm`;
}
