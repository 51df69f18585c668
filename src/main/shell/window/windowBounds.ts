import type { Session } from "../chromium/session";

/** Minimised or behind others, the window comes back and takes the focus. */
export async function bringForward(page: Session): Promise<void> {
  const { windowId, bounds } = await page.send("Browser.getWindowForTarget");
  if (bounds.windowState === "minimized") {
    await page.send("Browser.setWindowBounds", { windowId, bounds: { windowState: "normal" } });
  }
  await page.send("Page.bringToFront");
}

/** The browser knows no smallest window, so one that became too small grows again. */
export async function keepSmallestSize(page: Session, minWidth: number, minHeight: number): Promise<void> {
  const { windowId, bounds } = await page.send("Browser.getWindowForTarget");
  const { windowState, width = minWidth, height = minHeight } = bounds;
  if (windowState !== "normal" || (width >= minWidth && height >= minHeight)) return;
  const grown = { width: Math.max(width, minWidth), height: Math.max(height, minHeight) };
  await page.send("Browser.setWindowBounds", { windowId, bounds: grown });
}
