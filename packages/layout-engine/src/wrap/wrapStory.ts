import type { LayoutFrame } from "@marlevo/core";
import type { EffectiveFrame } from "../frames/effectiveFrames";
import { isStoryFrame } from "../masters/managedFrames";
import { placesAround } from "./placesAround";

/**
 * Where pictures push the book's text away, its frame gives way to the places left around them, which are never stored.
 * Where they leave none, the text goes on overleaf.
 */
export function wrapStory(frames: readonly EffectiveFrame[], lineMm: number): readonly EffectiveFrame[] {
  const pictures = frames.map(({ frame }) => frame).filter(pushesTextAway);
  if (pictures.length === 0) return frames;
  return frames.flatMap((entry) => {
    const places = isStoryFrame(entry.frame) ? placesAround(entry.frame, pictures, lineMm) : null;
    if (!places) return [entry];
    return places.map((place, index) => ({
      ...entry,
      frame: { ...entry.frame, ...place, id: `${entry.frame.id}~w${index}` },
    }));
  });
}

function pushesTextAway({ kind, wrap }: LayoutFrame): boolean {
  return kind === "image" && (wrap === "around" || wrap === "jump");
}
