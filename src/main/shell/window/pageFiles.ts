import { readFile } from "node:fs/promises";
import { extname, join, normalize } from "node:path";
import type { FindResource } from "../chromium/appOrigin";

const MIME_TYPES: Readonly<Record<string, string>> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".webp": "image/webp",
  ".woff2": "font/woff2",
  ".woff": "font/woff",
  ".wasm": "application/wasm",
  ".mp3": "audio/mpeg",
  ".ogg": "audio/ogg",
  ".wav": "audio/wav",
};

/** The page's built files. The browser takes the window's icon from the address where it looks for one. */
export function pageFiles(folder: string, iconPath = join(folder, "icon.png")): FindResource {
  return async (path) => {
    if (path === "/favicon.ico") return { mime: "image/png", bytes: await readFile(iconPath) };
    // Seen from the root, ".." leads nowhere, so a path never leaves the folder.
    const file = join(folder, normalize(path === "/" ? "/index.html" : path));
    return { mime: MIME_TYPES[extname(file)] ?? "application/octet-stream", bytes: await readFile(file) };
  };
}
