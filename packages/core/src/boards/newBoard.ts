/*
 * Makes new boards from fresh metadata, a cleaned name and the empty data of their kind. Names and
 * data come from two tables keyed by BoardKind, so a new kind does not compile until both have an
 * entry for it.
 */
import { createMeta } from "../record/entityMeta";
import { clean } from "../record/storedValues";
import { emptySketch } from "../sketch/sketchData";
import type { Board, BoardKind } from "./board";
import { normalizeGraphData } from "./graph";
import { normalizeMapData } from "./pinnedMap";
import { normalizeTimelineData } from "./timeline";

/** A board that was never saved. Without a name it takes that of its kind. */
export function newBoard(kind: BoardKind, name: string, now = new Date()): Board {
  // Stands after the spread so that 0 wins over a rev from createMeta.
  const meta = { ...createMeta(now), rev: 0 };
  return { ...meta, kind, name: cleanBoardName(name) || defaultBoardName(kind), data: emptyBoardData(kind) };
}

export function cleanBoardName(name: string): string {
  return clean(name);
}

export function defaultBoardName(kind: BoardKind): string {
  return DEFAULT_NAMES[kind];
}

export function emptyBoardData(kind: BoardKind): object {
  return EMPTY[kind]();
}

const DEFAULT_NAMES: Readonly<Record<BoardKind, string>> = {
  map: "Mapa",
  sketch: "Mapa dibujado",
  tree: "Árbol genealógico",
  network: "Red conceptual",
  timeline: "Cronología",
};

/**
 * Functions, so that data is built only when asked for.
 */
const EMPTY: Readonly<Record<BoardKind, () => object>> = {
  map: () => normalizeMapData(null),
  sketch: emptySketch,
  // Trees and networks share one data format.
  tree: () => normalizeGraphData(null),
  network: () => normalizeGraphData(null),
  timeline: () => normalizeTimelineData(null),
};
