import type { LayoutFrame } from "./layoutFrame";
import type { LayoutStyles } from "./layoutStyles";

/**
 * How one book is laid out. Places and sizes on a page are millimetres from the top left corner of the trimmed page,
 * and what lies beyond its edges reaches into the bleed. Type and rules are measured in points.
 */
export interface LayoutBundle {
  readonly document: LayoutDocument;
  /** In the order of `document.pageOrder`. */
  readonly pages: readonly LayoutPage[];
  /** The first one is the book's own: new pages take it. */
  readonly masters: readonly LayoutMaster[];
  readonly styles: LayoutStyles;
}

export interface LayoutDocument extends Stamp {
  readonly schemaVersion: 1;
  /** Only stored: every measure is read as millimetres. */
  readonly units: "mm" | "cm" | "pt" | "px";
  readonly defaultPageSize: SizeMm;
  readonly bleed: EdgesMm;
  readonly facingPages: boolean;
  readonly pageOrder: readonly string[];
  readonly masterOrder: readonly string[];
}

export interface LayoutPage extends Stamp {
  /** The book's margins when the page was made. Only stored: a page always follows the current ones. */
  readonly margins: EdgesMm;
  /** Only stored: text runs in one column per frame. */
  readonly columns: { readonly count: number; readonly gutter: number };
  readonly masterId?: string | null;
  /** The page's own, the first one drawn first. */
  readonly frames: readonly LayoutFrame[];
  readonly guides: readonly PageGuide[];
}

/** Frames that repeat on every page with this master. */
export interface LayoutMaster extends Stamp {
  readonly name: string;
  readonly basedOn: null;
  /** The right-hand page. */
  readonly frames: readonly LayoutFrame[];
  /** The left-hand page; without it, it mirrors the right one. */
  readonly leftFrames?: readonly LayoutFrame[];
}

/** A ruler guide: a vertical one stands at x, a horizontal one at y. */
export interface PageGuide {
  readonly id: string;
  readonly orientation: "horizontal" | "vertical";
  readonly position: number;
}

/** No book is smaller or larger. On pages beyond that, laying out its text would never end. */
export const PAGE_SIDE_MM = { least: 20, most: 1000 } as const;

export interface SizeMm {
  readonly width: number;
  readonly height: number;
}

/** The inside is the edge at the spine, the outside the fore edge. */
export interface EdgesMm {
  readonly top: number;
  readonly bottom: number;
  readonly inside: number;
  readonly outside: number;
}

interface Stamp {
  readonly id: string;
  readonly rev: number;
  readonly updatedAt: string;
  readonly deletedAt?: string | null;
}
