import { type EdgesMm, isSame, type LayoutBundle } from "@marlevo/core";
import type { Rect } from "../pages/measures";
import { edgesOn, type PageGeometry, type SheetEdges } from "../pages/pageGeometry";
import { stamped } from "../pages/stamped";

export function evenBleed(bleedMm: number): EdgesMm {
  return { top: bleedMm, bottom: bleedMm, inside: bleedMm, outside: bleedMm };
}

export function pageBleed({ document }: LayoutBundle, { isRight }: PageGeometry): SheetEdges {
  return edgesOn(isRight ? "right" : "left", document.bleed);
}

/** A page with its bleed, from the corner of the trimmed page. */
export function bleedRect({ width, height }: PageGeometry, { left, right, top, bottom }: SheetEdges): Rect {
  return { x: -left, y: -top, width: width + left + right, height: height + top + bottom };
}

/** Books began with 3 mm once. An author who asks for 3 mm has changed the document since, and keeps them. */
export function upgradeBleed(bundle: LayoutBundle, now = new Date()): LayoutBundle {
  const { document } = bundle;
  if (document.rev > 1 || !isSame(document.bleed, evenBleed(3))) return bundle;
  return { ...bundle, document: stamped({ ...document, bleed: evenBleed(5) }, now) };
}
