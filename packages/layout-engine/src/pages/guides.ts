import { changeById, clamp, type LayoutBundle, newId, type PageGuide, removeById, withField } from "@marlevo/core";
import { changePage } from "./changePages";

/** The id is null when there is no such page. */
export function addGuide(
  bundle: LayoutBundle,
  pageIndex: number,
  orientation: PageGuide["orientation"],
  positionMm: number,
  now = new Date(),
): { readonly bundle: LayoutBundle; readonly id: string | null } {
  const guide = { id: newId(), orientation, position: guidePlace(positionMm) };
  const changed = changeGuides(bundle, pageIndex, now, (guides) => [...guides, guide]);
  return { bundle: changed, id: changed === bundle ? null : guide.id };
}

export function moveGuide(
  bundle: LayoutBundle,
  pageIndex: number,
  id: string,
  positionMm: number,
  now = new Date(),
): LayoutBundle {
  const position = guidePlace(positionMm);
  return changeGuides(bundle, pageIndex, now, (guides) => changeById(guides, id, (guide) => ({ ...guide, position })));
}

export function removeGuide(bundle: LayoutBundle, pageIndex: number, id: string, now = new Date()): LayoutBundle {
  return changeGuides(bundle, pageIndex, now, (guides) => removeById(guides, id));
}

type Guides = readonly PageGuide[];

function changeGuides(bundle: LayoutBundle, pageIndex: number, now: Date, change: (guides: Guides) => Guides) {
  return changePage(bundle, pageIndex, now, (page) => withField(page, "guides", change(page.guides)));
}

/** Guides stand at half millimetres. */
function guidePlace(positionMm: number): number {
  return Number.isFinite(positionMm) ? Math.round(clamp(positionMm, -LIMIT_MM, LIMIT_MM) * 2) / 2 : 0;
}

const LIMIT_MM = 2000;
