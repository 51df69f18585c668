/*
 * Turns a page preset into a whole layout with one master and no pages. Size and margins give the
 * box for the master's two frames, and the type settings give the styles.
 */
import { type LayoutBundle, newId } from "@marlevo/core";
import { folioFrame, mainFrame } from "../masters/managedFrames";
import { pageBox } from "../pages/pageGeometry";
import { evenBleed } from "./bleed";
import { factoryStyles } from "./factoryStyles";
import { presetById } from "./pagePresets";

interface NewLayout {
  /** The id of the record that will hold the layout. */
  readonly id: string;
  /**
   * An id that no preset has leads to the first preset, not to an error.
   */
  readonly preset?: string;
}

/** The layout of a new book. Its pages come with the text. */
export function createLayoutBundle({ id, preset: presetId = "" }: NewLayout, now = new Date()): LayoutBundle {
  const preset = presetById(presetId);
  const { width, height } = preset;
  // Drawn as a right-hand page, with the inside margin at the left, because `currentMargins` reads
  // the first master that way.
  const box = pageBox(preset, preset.margins, "right");
  // Document and master share one stamp, so both start at revision 1 with the same time.
  const stamp = { rev: 1, updatedAt: now.toISOString() };
  const master = {
    id: newId(),
    ...stamp,
    name: "A-Maestra",
    basedOn: null,
    frames: [mainFrame(box), folioFrame(box)],
  };
  return {
    document: {
      id,
      ...stamp,
      schemaVersion: 1,
      units: "mm",
      defaultPageSize: { width, height },
      bleed: evenBleed(5),
      facingPages: true,
      pageOrder: [],
      masterOrder: [master.id],
    },
    pages: [],
    masters: [master],
    styles: factoryStyles(preset),
  };
}
