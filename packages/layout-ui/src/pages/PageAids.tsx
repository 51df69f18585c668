import { bleedRect, type FrameView, type PageGeometry, type SheetEdges } from "@marlevo/layout-engine";
import { mmBox } from "./mmBox";
import "./page.css";

interface PageAidsProps {
  readonly geometry: PageGeometry;
  readonly bleed: SheetEdges;
  readonly frames: readonly FrameView[];
  /** Stands over the book's text. */
  readonly storyLabel: string;
}

/** Over a page, the lines that help to lay it out: its bleed, its margins and its frames. */
export function PageAids({ geometry, bleed, frames, storyLabel }: PageAidsProps) {
  const { width, height, left, right, top, bottom } = geometry;
  const text = { x: left, y: top, width: width - left - right, height: height - top - bottom };
  // Pictures part the book's text into several frames, and one name is enough.
  const story = frames.find(({ content }) => content.kind === "story");
  const bleedSides = [bleed.top, bleed.right, bleed.bottom, bleed.left].map((mm) => (mm > 0 ? "1px" : "0"));
  return (
    <div className="mlv-page-aids" aria-hidden="true">
      <div
        className="mlv-page-aids__bleed"
        style={{ ...mmBox(bleedRect(geometry, bleed)), borderWidth: bleedSides.join(" ") }}
      />
      <div className="mlv-page-aids__margins" style={mmBox(text)} />
      {frames.map((frame) => (
        <div key={frame.id} className="mlv-page-aids__frame" style={mmBox(frame)}>
          {frame === story && <span className="mlv-page-aids__tag">{storyLabel}</span>}
        </div>
      ))}
    </div>
  );
}
