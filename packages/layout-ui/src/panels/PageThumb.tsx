/*
 * Draws a page as a button of fixed width, with one plain box per frame and, where a chapter
 * begins, its shortened title. All lengths are scaled by one factor, taken from the page width. An
 * undefined chapter means that none begins here; an empty title still sets data-chapter but draws
 * no text.
 */
import type { SizeMm } from "@marlevo/core";
import type { FrameContent, FrameView } from "@marlevo/layout-engine";
import { shortTitle } from "./shortTitle";

interface PageThumbProps {
  readonly size: SizeMm;
  readonly frames: readonly FrameView[];
  readonly isActive: boolean;
  /** The Tab key stops here. */
  readonly isStop: boolean;
  readonly label: string;
  /** The title of the chapter that begins here; it may be empty. */
  readonly chapter: string | undefined;
  readonly onGo: () => void;
}

/** However large the page is. */
export const THUMB_PX = 58;

const LEAST_PX = 2;

/** A page in small: what stands where, not what it says. */
export function PageThumb({ size, frames, isActive, isStop, label, chapter, onGo }: PageThumbProps) {
  // For a page of 210 by 297 mm this is about 0.276, which makes the thumbnail 82 pixels high.
  const pxPerMm = THUMB_PX / size.width;
  return (
    <button
      type="button"
      aria-label={label}
      aria-current={isActive ? "page" : undefined}
      title={chapter || undefined}
      tabIndex={isStop ? 0 : -1}
      className="mlv-thumb"
      data-chapter={chapter !== undefined || undefined}
      style={{ width: THUMB_PX, height: size.height * pxPerMm }}
      onClick={onGo}
    >
      {frames.map(({ id, x, y, width, height, content }) => (
        <i
          key={id}
          data-kind={kindOf(content)}
          style={{
            left: x * pxPerMm,
            top: y * pxPerMm,
            width: Math.max(LEAST_PX, width * pxPerMm),
            height: Math.max(LEAST_PX, height * pxPerMm),
          }}
        />
      ))}
      {chapter && <b className="mlv-cut">{shortTitle(chapter)}</b>}
    </button>
  );
}

/**
 * A story frame without slices is told apart from one that holds text.
 */
function kindOf(content: FrameContent): "lines" | "empty" | "box" | "words" {
  if (content.kind === "story") return content.slices.length > 0 ? "lines" : "empty";
  return content.kind === "image" || content.kind === "shape" ? "box" : "words";
}
