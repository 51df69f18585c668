import { SaxesParser } from "saxes";
import { bytesAsText } from "./assetType";

/** Drawing programs write some dozens. With each one, more has to be looked through for every element inside. */
const MAX_DEPTH = 500;

/** With a single fault in its code the page shows nothing of it. */
export function isWholeSvg(bytes: Uint8Array): boolean {
  let language: string | undefined;
  let depth = 0;
  const parser = new SaxesParser({ xmlns: true });
  parser.on("opentag", ({ uri }) => {
    language ??= uri;
    if (++depth > MAX_DEPTH) throw new Error("Too many elements lie in each other.");
  });
  parser.on("closetag", () => {
    depth--;
  });
  parser.on("error", (error) => {
    throw error;
  });
  try {
    parser.write(new TextDecoder(encodingOf(bytes), { fatal: true }).decode(bytes)).close();
  } catch {
    return false;
  }
  return language === "http://www.w3.org/2000/svg";
}

/** Old drawing programs write their own, and say so. */
function encodingOf(bytes: Uint8Array): string {
  return /^\s*<\?xml[^>]*\sencoding\s*=\s*["']([\w-]+)/.exec(bytesAsText(bytes.subarray(0, 200)))?.[1] ?? "utf-8";
}
