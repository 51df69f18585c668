import type { EdgesMm, LayoutBundle, LayoutDocument, SizeMm } from "@marlevo/core";
import { currentMargins } from "../format/currentMargins";

export type PageSide = "right" | "left";

/** A page and its margins as they lie on the sheet, in millimetres. */
export interface PageBox extends SizeMm {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

export interface PageGeometry extends PageBox {
  readonly isRight: boolean;
}

/** Pages still to come have theirs too. */
export function pageGeometry(bundle: LayoutBundle, index: number): PageGeometry {
  const isRight = isRightPage(bundle.document, index);
  return { ...sideBox(bundle, isRight ? "right" : "left"), isRight };
}

/** The first page lies on the right, alone. */
export function isRightPage({ facingPages }: LayoutDocument, index: number): boolean {
  return !facingPages || index % 2 === 0;
}

export function sideBox(bundle: LayoutBundle, side: PageSide): PageBox {
  return pageBox(bundle.document.defaultPageSize, currentMargins(bundle), side);
}

export function pageBox(size: SizeMm, { inside, outside, top, bottom }: EdgesMm, side: PageSide): PageBox {
  const { width, height } = size;
  const [left, right] = side === "right" ? [inside, outside] : [outside, inside];
  return { width, height, left, right, top, bottom };
}
