/*
 * Builds up a sketch piece by piece, starting from a fresh one for the given level. Each drawing
 * method takes a new id, passes the held map through an add function and keeps what comes back, so
 * a later call always works on the result of the earlier ones. The data getter gives the map as it
 * stands at that moment.
 */
import type { Point } from "../sketch/canvas";
import type { MapLevel, MarkKind, PathKind, ShapeKind, ShapeTexture } from "../sketch/mapKinds";
import { addLabel, addMark, addPath, addShape } from "../sketch/sketchAdditions";
import { updatePath, updateShape } from "../sketch/sketchChanges";
import { newSketchForLevel, type SketchData } from "../sketch/sketchData";

export interface GeneratedMap<Facts> {
  readonly data: SketchData;
  readonly name: string;
  readonly facts: Facts;
}

interface LandOptions {
  readonly kind?: ShapeKind;
  readonly name?: string;
  readonly color?: string;
  readonly texture?: ShapeTexture;
  readonly rough: number;
  readonly nameSize?: number;
}

interface PathOptions {
  readonly smooth?: boolean;
  readonly width?: number;
  readonly taper?: boolean;
}

/** Draws a proposed map thing by thing. Their ids come from the seed, so the same proposal is the same file. */
export class Builder {
  private made = 0;
  private map: SketchData;

  constructor(
    level: MapLevel,
    private readonly seed: string,
  ) {
    this.map = newSketchForLevel(level);
  }

  get data(): SketchData {
    return this.map;
  }

  /**
   * The roughness and name size are kept out of the look and set in a second step, which finds the
   * new shape by the id it was just added with.
   */
  land(points: readonly Point[], { kind = "land", rough, nameSize, ...look }: LandOptions): void {
    const id = this.id("t");
    this.map = updateShape(addShape(this.map, { kind, points, smooth: true, ...look }, id), id, { rough, nameSize });
  }

  path(kind: PathKind, points: readonly Point[], { smooth, width, taper }: PathOptions = {}): void {
    const id = this.id("l");
    this.map = updatePath(addPath(this.map, { kind, points, smooth, width }, id), id, { taper });
  }

  mark(kind: MarkKind, [x, y]: Point, options: { label?: string; scale?: number } = {}): void {
    this.map = addMark(this.map, { kind, x, y, ...options }, this.id("m"));
  }

  label(text: string, [x, y]: Point, fontSize: number): void {
    this.map = addLabel(this.map, { text, x, y, fontSize }, this.id("x"));
  }

  /**
   * One counter serves all four tags: a land and then a mark with seed abc become t-abc-1 and
   * m-abc-2. An extra call, or another order, therefore shifts the ids that follow.
   */
  private id(tag: "t" | "l" | "m" | "x"): string {
    this.made += 1;
    return `${tag}-${this.seed}-${this.made}`;
  }
}
