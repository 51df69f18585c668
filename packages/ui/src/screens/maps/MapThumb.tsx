import { type Board, boardSketch, mapThumbSvg, planThumbSvg, remembered, THUMB_GROUND } from "@marlevo/core";
import "./MapThumb.css";

/** A small picture of a drawn map or of the lowest floor of a building, as it is saved. */
export function MapThumb({ board }: { readonly board: Board }) {
  const { level, sea } = boardSketch(board);
  return (
    <div
      className="mlv-map-thumb"
      aria-hidden="true"
      style={{ "--ground": level === "building" ? THUMB_GROUND : sea }}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: made of numbers and cleaned colours only
      dangerouslySetInnerHTML={{ __html: thumbOf(board) }}
    />
  );
}

const thumbOf = remembered((board: Board): string => {
  const data = boardSketch(board);
  return data.level === "building" ? planThumbSvg(data.plan, data.widthMeters) : mapThumbSvg(data);
});
