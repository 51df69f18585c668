import { markSize, SKETCH_H, SKETCH_W, type SketchData, type SketchMark } from "@marlevo/core";
import { memo, type Ref } from "react";
import { TextureFilters, textureFilter } from "../../textures/TextureFilters";
import { FreeText } from "./FreeText";
import { fontCss } from "./inks";
import { MapLine } from "./MapLine";
import { Mark } from "./Mark";
import { PlacedImage } from "./PlacedImage";
import { CoastBands, Terrain, TerrainName } from "./Terrain";

interface SketchThingsProps {
  readonly data: SketchData;
  readonly nameOf: (mark: SketchMark) => string;
  /** The map that a place opens, if it has one. */
  readonly mapOf: (mark: SketchMark) => string | undefined;
  /** The addresses of the pictures by their assets. */
  readonly urls: ReadonlyMap<string, string>;
}

interface SketchDrawingProps extends SketchThingsProps {
  readonly sea?: Ref<SVGSVGElement>;
  readonly map?: Ref<SVGSVGElement>;
}

const SHEET = {
  viewBox: `0 0 ${SKETCH_W} ${SKETCH_H}`,
  style: { position: "absolute", inset: 0, width: "100%", height: "100%" },
} as const;

/**
 * A map as it lies on the sheet and goes into the exported picture: the sea below, everything else above.
 * All that it looks like stands in its own attributes, so that a copy looks the same anywhere.
 */
export const SketchDrawing = memo(function SketchDrawing(props: SketchDrawingProps) {
  const { data, nameOf, mapOf, urls, sea, map } = props;
  const { shapes, scales } = data;
  const { lines } = scales;
  return (
    <>
      <svg ref={sea} {...SHEET} aria-hidden="true">
        <TextureFilters />
        <rect width={SKETCH_W} height={SKETCH_H} fill={data.sea} />
        {data.seaTexture !== "none" && (
          <rect
            width={SKETCH_W}
            height={SKETCH_H}
            filter={textureFilter(data.seaTexture)}
            opacity={data.seaTextureStrength}
          />
        )}
      </svg>
      <svg ref={map} {...SHEET} aria-hidden="true">
        <g pointerEvents="none">
          {shapes.map(
            (shape) =>
              shape.kind === "land" && (
                <CoastBands key={shape.id} shape={shape} lines={lines} sea={data.sea} bands={data.coastBands} />
              ),
          )}
        </g>
        {shapes.map((shape) => (
          <Terrain key={shape.id} shape={shape} lines={lines} />
        ))}
        <SketchThings data={data} nameOf={nameOf} mapOf={mapOf} urls={urls} />
      </svg>
    </>
  );
});

/** What lies on the terrains: lines, their own names, pictures, places and texts, from below. */
export function SketchThings({ data, nameOf, mapOf, urls }: SketchThingsProps) {
  const { font, scales } = data;
  const { lines, text } = scales;
  return (
    <>
      {data.paths.map((path) => (
        <MapLine key={path.id} path={path} font={fontCss(path.font, font)} lines={lines} text={text} />
      ))}
      {data.shapes.map(
        (shape) =>
          shape.name && <TerrainName key={shape.id} shape={shape} font={fontCss(shape.font, font)} text={text} />,
      )}
      {data.images.map((image) => (
        <PlacedImage key={image.id} image={image} url={urls.get(image.assetId)} />
      ))}
      {data.marks.map((mark) => (
        <Mark
          key={mark.id}
          mark={mark}
          size={markSize(mark, data)}
          name={nameOf(mark)}
          font={fontCss(mark.font, font)}
          text={text}
          opens={mapOf(mark) !== undefined}
        />
      ))}
      {data.labels.map((label) => (
        <FreeText key={label.id} label={label} font={fontCss(label.font, font)} text={text} />
      ))}
    </>
  );
}
