import type { EdgesMm, LayoutBundle, LayoutDocument, SizeMm } from "@marlevo/core";
import { currentMargins } from "../format/currentMargins";

export type PageSide = "right" | "left";

/** What lies along the four edges of a page, in millimetres: left and right as on the sheet. */
export interface SheetEdges {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

/** A page and its margins. */
export interface PageBox extends SizeMm, SheetEdges {}

export interface PageGeometry extends PageBox {
  readonly isRight: boolean;
}

/** Pages still to come have theirs too. */
export function pageGeometry(bundle: LayoutBundle, index: number): PageGeometry {
  const side = sideOfPage(bundle.document, index);
  return { ...sideBox(bundle, side), isRight: side === "right" };
}

/** The first page lies on the right, alone. */
export function sideOfPage({ facingPages }: LayoutDocument, index: number): PageSide {
  return facingPages && index % 2 === 1 ? "left" : "right";
}

export function sideBox(bundle: LayoutBundle, side: PageSide): PageBox {
  return pageBox(bundle.document.defaultPageSize, currentMargins(bundle), side);
}

export function pageBox({ width, height }: SizeMm, margins: EdgesMm, side: PageSide): PageBox {
  return { width, height, ...edgesOn(side, margins) };
}

export function edgesOn(side: PageSide, { inside, outside, top, bottom }: EdgesMm): SheetEdges {
  const [left, right] = side === "right" ? [inside, outside] : [outside, inside];
  return { left, right, top, bottom };
}
