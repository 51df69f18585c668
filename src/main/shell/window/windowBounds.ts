import type { Session } from "../chromium/session";
import type { NormalBounds } from "./normalBounds";

/** Minimised or behind others, the window comes back and takes the focus. */
export async function bringForward(page: Session): Promise<void> {
  const { windowId, bounds } = await page.send("Browser.getWindowForTarget");
  if (bounds.windowState === "minimized") {
    await page.send("Browser.setWindowBounds", { windowId, bounds: { windowState: "normal" } });
  }
  await page.send("Page.bringToFront");
}

/**
 * The browser knows no smallest window, so one that became too small grows again.
 * Gives where the window lies then; null while it is maximised, minimised or fills the screen.
 */
export async function keepSmallestSize(
  page: Session,
  minWidth: number,
  minHeight: number,
): Promise<NormalBounds | null> {
  const { windowId, bounds } = await page.send("Browser.getWindowForTarget");
  const { windowState, left = 0, top = 0, width = minWidth, height = minHeight } = bounds;
  if (windowState !== "normal") return null;
  const grown = { width: Math.max(width, minWidth), height: Math.max(height, minHeight) };
  if (width < minWidth || height < minHeight) {
    await page.send("Browser.setWindowBounds", { windowId, bounds: grown });
  }
  return { left, top, ...grown };
}
