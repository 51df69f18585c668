/*
 * Holds the page formats with their margins and body type, and finds one by id. The order matters,
 * since the first entry also serves for ids that are not found.
 */
import type { EdgesMm, SizeMm } from "@marlevo/core";

export interface PagePreset extends SizeMm {
  readonly id: string;
  readonly name: string;
  /**
   * Inside is the edge at the spine, so it lies at the left of a right-hand page and at the right
   * of a left-hand one.
   */
  readonly margins: EdgesMm;
  readonly body: {
    readonly fontSize: number;
    readonly lineHeight: number;
    /**
     * Becomes the first-line indent of the body style, which styles based on it inherit unless
     * they set their own.
     */
    readonly indent: number;
    readonly fontFamily: string;
  };
}

/**
 * Tried from left to right, ending with whatever serif the system has.
 */
const FREE_FONTS = "'Newsreader', Georgia, serif";
/**
 * Shared by several presets, so a change here alters the type of each of them.
 */
const FREE_BODY = { fontSize: 11, lineHeight: 14, indent: 8, fontFamily: FREE_FONTS };

/** The formats a book can begin with, the usual one first. Pages in millimetres, type in points. */
export const PAGE_PRESETS: readonly [PagePreset, ...PagePreset[]] = [
  {
    id: "quenmora",
    name: "Libros de Quenmora (6 × 9 pulgadas)",
    width: 152.4,
    height: 228.6,
    margins: { inside: 23, outside: 16, top: 19, bottom: 22 },
    body: { fontSize: 10.5, lineHeight: 12.7, indent: 10, fontFamily: `'Minion Pro', 'Garamond', ${FREE_FONTS}` },
  },
  {
    id: "14x21",
    name: "14 × 21 cm",
    width: 140,
    height: 210,
    margins: { inside: 20, outside: 15, top: 18, bottom: 20 },
    body: FREE_BODY,
  },
  {
    id: "15x23",
    name: "15 × 23 cm",
    width: 150,
    height: 230,
    margins: { inside: 22, outside: 16, top: 19, bottom: 22 },
    body: FREE_BODY,
  },
  {
    id: "a5",
    name: "A5 (14,8 × 21 cm)",
    width: 148,
    height: 210,
    margins: { inside: 20, outside: 15, top: 18, bottom: 20 },
    body: FREE_BODY,
  },
  {
    id: "pocket",
    name: "Bolsillo (11 × 18 cm)",
    width: 110,
    height: 180,
    margins: { inside: 15, outside: 11, top: 14, bottom: 16 },
    body: { fontSize: 9.5, lineHeight: 12, indent: 6, fontFamily: FREE_FONTS },
  },
];

export function presetById(id: string): PagePreset {
  // The list's type demands at least one entry, so the fallback always exists.
  return PAGE_PRESETS.find((preset) => preset.id === id) ?? PAGE_PRESETS[0];
}
