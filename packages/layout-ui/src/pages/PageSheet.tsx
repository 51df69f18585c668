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
  /** What stands in place of a picture that isn't there. In print it is nothing. */
  readonly missingImage?: string;
}

/** A page at its real size with all that is printed on it, and nothing else. */
export function PageSheet({ geometry: { width, height }, frames, ...shown }: PageSheetProps) {
  return (
    <div className="mlv-page" style={{ width: `${width}mm`, height: `${height}mm` }}>
      {frames.map((frame) => (
        <div
          key={frame.id}
          className={`mlv-pframe mlv-pframe--${frame.content.kind}`}
          style={mmBox(frame)}
          data-frame={frame.id}
          data-origin={frame.origin}
        >
          <div className="mlv-pframe__clip mlv-page-text">{contentOf(frame, shown)}</div>
        </div>
      ))}
    </div>
  );
}

function contentOf(
  { content, width, height }: FrameView,
  { number, imageUrl, missingImage }: Omit<PageSheetProps, "geometry" | "frames">,
): ReactNode {
  switch (content.kind) {
    case "story":
      return <SliceList slices={content.slices} />;
    case "text":
    case "pageNumber":
      return (
        <div className="mlv-pframe__text" style={content.css}>
          {content.kind === "text" ? content.text : number}
        </div>
      );
    case "image": {
      const url = content.assetId && imageUrl(content.assetId);
      const place = imagePlacement({ width, height, imageCrop: content.crop });
      if (url) return <img className="mlv-pframe__img" src={url} alt="" draggable={false} style={mmBox(place)} />;
      return missingImage === undefined ? null : <div className="mlv-pframe__missing">{missingImage}</div>;
    }
    case "shape":
      return null;
  }
}
