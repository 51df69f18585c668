import { ASSET_MARK, escapeXml, type PdfJob, type SizeMm, withoutForbidden } from "@marlevo/core";
import { APP_URL } from "../../shared/appUrl";
import type { HiddenPage } from "../shell/shell";
import { ASSETS_PATH } from "./printHtml";

type FindFile = NonNullable<HiddenPage["resource"]>;

/** Holds the job's drawing as an SVG file, with the pictures and fonts that it shows. */
export async function pictureHtml({ body, css }: PdfJob, { width, height }: SizeMm, find: FindFile): Promise<string> {
  const drawing = withoutForbidden(body.slice(body.indexOf("<svg"), body.lastIndexOf("</svg>") + "</svg>".length));
  const rules = css.replace(FACE, (face, family) => (drawing.includes(escapeXml(family)) ? face : ""));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <style>${escapeXml(rules)}</style><rect width="100%" height="100%" fill="#fff"/>${drawing}</svg>`;
  const whole = await withFilesInside(svg.replaceAll(ASSET_MARK, new URL(ASSETS_PATH, APP_URL).href), find);
  return `<!doctype html><meta charset="utf-8"><body hidden>${whole.replaceAll("&", "&amp;").replaceAll("<", "&lt;")}`;
}

const FACE = /@font-face\s*{\s*font-family:\s*"?([^";]+)[^}]*}/g;

async function withFilesInside(svg: string, find: FindFile): Promise<string> {
  const inside = new Map<string, string>();
  const put = async (url: string) => {
    const file = await find(decodeURIComponent(new URL(url).pathname));
    if (file) inside.set(url, `data:${file.mime};base64,${Buffer.from(file.bytes).toString("base64")}`);
  };
  await Promise.all([...new Set(svg.match(OWN_URL))].map(put));
  return svg.replace(OWN_URL, (url) => inside.get(url) ?? "");
}

const OWN_URL = new RegExp(`${APP_URL}[^"&]*`, "g");
