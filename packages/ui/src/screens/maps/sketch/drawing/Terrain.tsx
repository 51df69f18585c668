/*
 * Draws terrains in three separate parts, so that the caller can layer them: bands of shallow
 * water, the terrain itself, and its name. Outlines come from terrainPath with the shape's id as
 * seed, so a terrain's fill, edge and texture follow the same coast. Bands use seeds of their own
 * and a rougher line. All three parts are memoised, so a changed shape has to arrive as a new
 * object.
 */
import { centroid, type SketchShape } from "@marlevo/core";
import { memo } from "react";
import { textureFilter } from "../../textures/TextureFilters";
import { shade } from "./inks";
import { MapText } from "./MapText";
import { terrainPath } from "./terrainPath";

interface TerrainProps {
  readonly shape: SketchShape;
  /** The factor for every line of the map. */
  readonly lines: number;
}

export const Terrain = memo(function Terrain({ shape, lines }: TerrainProps) {
  const { id, kind, color, texture, textureStrength } = shape;
  const d = terrainPath(shape, shape.rough, id);
  const width = shape.border * lines;
  // With a border of 0 the stroke is left out altogether.
  const edge = { stroke: width > 0 ? shade(color, EDGE[kind]) : undefined, strokeWidth: width };
  // A region lets what lies beneath show through, and its dashes grow with its border: a width of
  // 2 gives dashes of 8 and gaps of 4.6.
  const dashes = kind === "region" ? { fillOpacity: 0.4, strokeDasharray: `${width * 4} ${width * 2.3}` } : {};
  return (
    <g data-item={`shape:${id}`}>
      <path d={d} fillRule="evenodd" fill={color} strokeLinejoin="round" {...edge} {...dashes} />
      {kind === "water" && <Ripples id={id} d={d} color={color} />}
      {texture !== "none" && (
        <path d={d} fillRule="evenodd" filter={textureFilter(texture)} opacity={textureStrength} pointerEvents="none" />
      )}
    </g>
  );
});

/**
 * Amounts for shade, all negative and so darker than the fill: on land a channel of 200 becomes
 * 124.
 */
const EDGE = { land: -0.38, region: -0.3, water: -0.18 } as const;
/**
 * In map units, how much further each coast band reaches than the one inside it.
 */
const BAND_STEP = 12;

/** Two darker bands along the inner shore. */
function Ripples({ id, d, color }: { readonly id: string; readonly d: string; readonly color: string }) {
  // The clip keeps the inner half of each stroke, so widths of 38.4 and 19.2 show as bands 19.2
  // and 9.6 deep that stay within the water.
  const clipId = `mlv-clip-${id}`;
  return (
    <>
      <clipPath id={clipId}>
        <path d={d} clipRule="evenodd" />
      </clipPath>
      <g
        clipPath={`url(#${clipId})`}
        fill="none"
        stroke={shade(color, -0.22)}
        strokeLinejoin="round"
        pointerEvents="none"
      >
        <path d={d} strokeWidth={2 * BAND_STEP * 1.6} opacity={0.16} />
        <path d={d} strokeWidth={BAND_STEP * 1.6} opacity={0.26} />
      </g>
    </>
  );
}

interface CoastBandsProps extends TerrainProps {
  readonly sea: string;
  readonly bands: number;
}

/** Shallow water around the land, the outermost band first. */
export const CoastBands = memo(function CoastBands({ shape, lines, sea, bands }: CoastBandsProps) {
  // Counts down from the widest band, since later paths cover earlier ones. With three bands, a
  // border of 2 and a factor of 1 the strokes are 74, 50 and 26 wide; half of each lies outside
  // the coast. Odd bands are lighter than the sea and even ones darker. Opacity falls by 0.15 per
  // band outwards and stops at 0.15. No bands give an empty list.
  return Array.from({ length: bands }, (_, place) => {
    const band = bands - place;
    return (
      <path
        key={band}
        d={terrainPath(shape, Math.min(1, shape.rough + 0.2 + 0.06 * band), `${shape.id}:banda${band}`)}
        fill="none"
        stroke={shade(sea, band % 2 === 1 ? 0.5 : -0.14)}
        strokeWidth={shape.border * lines + 2 * band * BAND_STEP}
        strokeLinejoin="round"
        opacity={Math.max(0.15, 1 - 0.15 * (band - 1))}
      />
    );
  });
});

interface TerrainNameProps {
  readonly shape: SketchShape;
  readonly font: string;
  /** The factor for every text of the map. */
  readonly text: number;
}

export const TerrainName = memo(function TerrainName({ shape, font, text }: TerrainNameProps) {
  // Taken from the outer ring alone: holes don't shift the name.
  const [x, y] = centroid(shape.points);
  return (
    <MapText x={x} y={y} size={shape.nameSize * text} font={font} outline={0.2} fontStyle="italic" letterSpacing={4}>
      {shape.name}
    </MapText>
  );
});
