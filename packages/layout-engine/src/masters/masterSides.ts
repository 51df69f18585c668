import {
  type LayoutBundle,
  type LayoutDocument,
  type LayoutFrame,
  type LayoutMaster,
  remembered,
  type SizeMm,
} from "@marlevo/core";
import { roundMm } from "../pages/measures";
import { type PageSide, sideOfPage } from "../pages/pageGeometry";

/** What a page receives from its master, hidden frames too, before its own frames replace any. */
export function inheritedFrames(bundle: LayoutBundle, pageIndex: number): readonly LayoutFrame[] {
  return masterSideFrames(bundle.document, masterOfPage(bundle, pageIndex), sideOfPage(bundle.document, pageIndex));
}

/** Pages still to come take the first master. */
export function masterOfPage({ pages, masters }: LayoutBundle, pageIndex: number): LayoutMaster | undefined {
  const page = pages[pageIndex];
  return page ? masters.find((master) => master.id === page.masterId) : masters[0];
}

export function masterSideFrames(
  { defaultPageSize }: LayoutDocument,
  master: LayoutMaster | undefined,
  side: PageSide,
): readonly LayoutFrame[] {
  if (!master) return [];
  return side === "right" ? master.frames : (master.leftFrames ?? mirroredFrames(defaultPageSize)(master));
}

/** The frame on the other side of a spread. */
export function mirrorFrame(frame: LayoutFrame, pageWidthMm: number): LayoutFrame {
  const x = roundMm(pageWidthMm - frame.x - frame.width);
  if (frame.align !== "left" && frame.align !== "right") return { ...frame, x };
  return { ...frame, x, align: frame.align === "left" ? "right" : "left" };
}

/** Every left-hand page gets the very same frames, so that only what changed is drawn again. */
const mirroredFrames = remembered(({ width }: SizeMm) =>
  remembered((master: LayoutMaster) => master.frames.map((frame) => mirrorFrame(frame, width))),
);
