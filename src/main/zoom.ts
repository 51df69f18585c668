import type { ZoomAction } from "../shared/zoomAction";

const ZOOM_STEP = 0.1;
const ZOOM_MIN = 0.5;
const ZOOM_MAX = 2;

/** A factor between two tenths comes back onto a tenth. */
export function nextZoom(current: number, action: ZoomAction): number {
  if (action === "reset") return 1;
  const target = action === "in" ? current + ZOOM_STEP : current - ZOOM_STEP;
  return Math.round(Math.min(ZOOM_MAX, Math.max(ZOOM_MIN, target)) * 10) / 10;
}
