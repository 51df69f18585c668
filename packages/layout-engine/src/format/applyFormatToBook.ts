import { type EdgesMm, type LayoutBundle, PAGE_SIDE_MM, type SizeMm } from "@marlevo/core";
import { masterOptionsOf, rebuildMaster, withHeaderStyle } from "../masters/masterOptions";
import { within } from "../pages/measures";
import { stamped } from "../pages/stamped";
import { evenBleed } from "./bleed";
import { currentMargins } from "./currentMargins";
import { fitFrames, fitMasters } from "./fitFrames";

/** What is absent stays as it is. */
export interface FormatPatch {
  readonly size?: Partial<SizeMm>;
  readonly margins?: Partial<EdgesMm>;
  /** On all four edges. */
  readonly bleed?: number;
  readonly facingPages?: boolean;
}

/** Every master keeps its header and its page number, on pages of the new size and margins, and what lies on the pages goes with them. */
export function applyFormatToBook(bundle: LayoutBundle, change: FormatPatch, now = new Date()): LayoutBundle {
  const size = { ...bundle.document.defaultPageSize, ...change.size };
  const { least, most } = PAGE_SIDE_MM;
  const width = within(size.width, least, most);
  const height = within(size.height, least, most);
  const asked = { ...currentMargins(bundle), ...change.margins };
  const margins = {
    top: within(asked.top, 0, height / 2 - 5),
    bottom: within(asked.bottom, 0, height / 2 - 5),
    inside: within(asked.inside, 0, width / 2 - 5),
    outside: within(asked.outside, 0, width / 2 - 5),
  };
  const { facingPages = bundle.document.facingPages } = change;
  const document = { ...bundle.document, defaultPageSize: { width, height }, facingPages };
  const changed: LayoutBundle = {
    ...withHeaderStyle(bundle),
    document:
      change.bleed === undefined
        ? document
        : stamped({ ...document, bleed: evenBleed(within(change.bleed, 0, 20)) }, now),
    masters: bundle.masters.map((master) =>
      rebuildMaster(document, margins, master, masterOptionsOf(bundle, master.id), now),
    ),
  };
  return fitFrames(bundle, fitMasters(bundle, changed), now);
}

/** The same book for a press that cuts off so much, if that is more than the book has to spare. */
export function withBleed(bundle: LayoutBundle, bleedMm: number): LayoutBundle {
  const { top, bottom, inside, outside } = bundle.document.bleed;
  if (bleedMm <= Math.min(top, bottom, inside, outside)) return bundle;
  const document = { ...bundle.document, bleed: evenBleed(bleedMm) };
  return fitFrames(bundle, fitMasters(bundle, { ...bundle, document }), new Date());
}
