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
    parser.write(decoderFor(bytes).decode(bytes)).close();
  } catch {
    return false;
  }
  return language === "http://www.w3.org/2000/svg";
}

/** Old drawing programs write their own alphabet, and say so. A name that can't be true, as many programs write it, means nothing. */
function decoderFor(bytes: Uint8Array): TextDecoder {
  const utf8 = new TextDecoder("utf-8", { fatal: true });
  const [, name] = /^\s*<\?xml[^>]*\sencoding\s*=\s*["']([\w-]+)/.exec(bytesAsText(bytes.subarray(0, 200))) ?? [];
  try {
    const named = new TextDecoder(name, { fatal: true });
    return named.encoding.startsWith("utf-16") ? utf8 : named; // its letters take two bytes, and this name was read in single ones
  } catch {
    return utf8;
  }
}
