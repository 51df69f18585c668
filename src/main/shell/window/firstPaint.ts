import type { WindowOptions } from "../shell";

/** Under this name the browser keeps the window's place. It is the address of `firstPaint`, up to the question mark. */
export const APP_NAME = "_text/html;marlevo=";

/** What the window calls itself on Wayland, where desktops look for its icon by it. */
export const WINDOW_NAME = `chrome-${APP_NAME.replace("/", "_")}-Default`;

/** Until the page is there, the window shows its colour and its name. */
export function firstPaint({ title, background }: WindowOptions): string {
  return `data:text/html;marlevo=?,${encodeURIComponent(`<title>${title}</title><body style="background:${background}">`)}`;
}
