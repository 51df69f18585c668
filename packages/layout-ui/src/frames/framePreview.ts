import type { ImageCrop } from "@marlevo/core";
import type { SnapTargets } from "@marlevo/kit";
import type { FrameView, Rect } from "@marlevo/layout-engine";

/** A frame that is being moved: what it will be once it is let go. */
export interface FramePreview {
  readonly page: number;
  readonly id: string;
  readonly rect: Rect;
  /** When the picture moves in its frame, or the frame over its picture. */
  readonly crop?: ImageCrop | undefined;
  /** The lines that it holds to. */
  readonly lines?: SnapTargets | undefined;
  /** With the keyboard: it is stored when the key is let go. */
  readonly isNudged?: boolean;
}

export function withPreview(views: readonly FrameView[], preview: FramePreview | null): readonly FrameView[] {
  if (!preview) return views;
  return views.map((view) => {
    if (view.id !== preview.id) return view;
    const { content } = view;
    const isCropped = preview.crop && content.kind === "image";
    return { ...view, ...preview.rect, content: isCropped ? { ...content, crop: preview.crop } : content } as FrameView;
  });
}
