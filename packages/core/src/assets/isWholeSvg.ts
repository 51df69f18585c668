import { SaxesParser } from "saxes";

/** With a single fault in its code the page shows nothing of it. */
export function isWholeSvg(bytes: Uint8Array): boolean {
  let language: string | undefined;
  const parser = new SaxesParser({ xmlns: true });
  parser.on("opentag", ({ uri }) => {
    language ??= uri;
  });
  parser.on("error", (error) => {
    throw error;
  });
  try {
    parser.write(new TextDecoder("utf-8", { fatal: true }).decode(bytes)).close();
  } catch {
    return false;
  }
  return language === "http://www.w3.org/2000/svg";
}
