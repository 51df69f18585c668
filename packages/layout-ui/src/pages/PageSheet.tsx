import { type FrameView, imagePlacement, type PageGeometry } from "@marlevo/layout-engine";
import type { ReactNode } from "react";
import { mmBox } from "./mmBox";
import "./page.css";
import { SliceList } from "./SliceList";

export interface PageSheetProps {
  readonly geometry: Pick<PageGeometry, "width" | "height">;
  readonly frames: readonly FrameView[];
  /** From 1. */
  readonly number: number;
  /** The address of a picture, or null while there is none. */
  readonly imageUrl: (assetId: string) => string | null;
}

/** A page at its real size with all that is printed on it, and nothing else. */
export function PageSheet({ geometry: { width, height }, frames, number, imageUrl }: PageSheetProps) {
  return (
    <div
      className="mlv-page"
      role="img"
      aria-label={`Página ${number}`}
      style={{ width: `${width}mm`, height: `${height}mm` }}
    >
      {frames.map((frame) => (
        <div
          key={frame.id}
          className={`mlv-pframe mlv-pframe--${frame.content.kind}`}
          style={mmBox(frame)}
          data-frame={frame.id}
          data-origin={frame.origin}
        >
          <div className="mlv-pframe__clip mlv-page-text">{contentOf(frame, number, imageUrl)}</div>
        </div>
      ))}
    </div>
  );
}

function contentOf(
  { content, width, height }: FrameView,
  number: number,
  imageUrl: PageSheetProps["imageUrl"],
): ReactNode {
  switch (content.kind) {
    case "story":
      return <SliceList slices={content.slices} />;
    case "text":
      return (
        <div className="mlv-pframe__text" style={content.css}>
          {content.text}
        </div>
      );
    case "pageNumber":
      return (
        <div className="mlv-pframe__text" style={content.css}>
          {number}
        </div>
      );
    case "image": {
      const url = content.assetId && imageUrl(content.assetId);
      const place = imagePlacement({ width, height, imageCrop: content.crop });
      return url && <img className="mlv-pframe__img" src={url} alt="" draggable={false} style={mmBox(place)} />;
    }
    case "shape":
      return null;
  }
}
