import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { isStoryFrame } from "../masters/managedFrames";
import { baseEffectiveFrames } from "./effectiveFrames";
import { removeFrame } from "./frameEdits";

export interface OverlappingFrame {
  readonly page: number;
  readonly frameId: string;
}

/** Frames of a page that lay the book's text over other text of the book. */
export function overlappingStoryFrames(bundle: LayoutBundle): readonly OverlappingFrame[] {
  return bundle.pages.flatMap((_, page) => {
    const stories = baseEffectiveFrames(bundle, page).filter(({ frame }) => isStoryFrame(frame));
    const extra = stories.flatMap((later, index) =>
      stories
        .slice(0, index)
        .filter((earlier) => coversMostOf(earlier.frame, later.frame))
        .flatMap((earlier) => [later, earlier].find(({ origin }) => origin === "page")?.frame.id ?? []),
    );
    return [...new Set(extra)].map((frameId) => ({ page, frameId }));
  });
}

export function removeOverlappingStoryFrames(bundle: LayoutBundle, now = new Date()): LayoutBundle {
  return overlappingStoryFrames(bundle).reduce(
    (rest, { page, frameId }) => removeFrame(rest, { kind: "page", index: page }, frameId, now),
    bundle,
  );
}

/** More than half of the smaller one. */
function coversMostOf(a: LayoutFrame, b: LayoutFrame): boolean {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return width > 0 && height > 0 && width * height > Math.min(a.width * a.height, b.width * b.height) / 2;
}
