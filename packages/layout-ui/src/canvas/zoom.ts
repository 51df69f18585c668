import type { SizeMm } from "@marlevo/core";
import type { Spread } from "@marlevo/layout-engine";
import { PX_PER_MM } from "../pages/pxPerMm";

export const ZOOM_STEPS = [0.1, 0.25, 0.35, 0.5, 0.65, 0.8, 1, 1.25, 1.5, 2] as const;
const [LEAST, MOST] = [ZOOM_STEPS[0], 2];

/** The next step in a direction, also from a zoom between two of them. */
export function stepZoom(zoom: number, delta: number): number {
  return delta > 0
    ? (ZOOM_STEPS.find((step) => step > zoom + 0.001) ?? MOST)
    : (ZOOM_STEPS.findLast((step) => step < zoom - 0.001) ?? LEAST);
}

/** The zoom at which something is whole in sight, with a margin around it. */
export function fitZoom(
  viewport: { readonly width: number; readonly height: number },
  content: SizeMm,
  { padding = 32, fallback = 0.5 } = {},
): number {
  const [width, height] = [viewport.width - 2 * padding, viewport.height - 2 * padding];
  if (!(width > 0 && height > 0 && content.width > 0 && content.height > 0)) return fallback;
  const zoom = Math.min(width / (content.width * PX_PER_MM), height / (content.height * PX_PER_MM));
  return Math.round(Math.min(MOST, Math.max(LEAST, zoom)) * 100) / 100;
}

export function clampPage(index: number, count: number): number {
  const page = Number.isFinite(index) ? Math.floor(index) : 0;
  return Math.max(0, Math.min(page, count - 1));
}

export function spreadIndexOfPage(spreads: readonly Spread[], page: number): number {
  return Math.max(
    0,
    spreads.findIndex((spread) => spread.includes(page)),
  );
}
