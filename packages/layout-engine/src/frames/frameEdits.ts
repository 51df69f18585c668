import {
  changeById,
  isSame,
  type LayoutBundle,
  type LayoutFrame,
  MIN_FRAME_MM,
  newId,
  removeById,
  withField,
} from "@marlevo/core";
import { inheritedFrames, masterSideFrames } from "../masters/masterSides";
import { changePage } from "../pages/changePages";
import { within } from "../pages/measures";
import type { PageSide } from "../pages/pageGeometry";
import { stamped } from "../pages/stamped";

/** Where an edit applies: to one page, or to one side of a master and so to all pages with it. */
export type FrameTarget =
  | { readonly kind: "page"; readonly index: number }
  | { readonly kind: "master"; readonly masterId: string; readonly side: PageSide };

/** Changed on a page, a frame of its master becomes the page's own, and no longer follows the master. */
export function updateFrame(
  bundle: LayoutBundle,
  target: FrameTarget,
  frameId: string,
  patch: Partial<LayoutFrame>,
  now = new Date(),
): LayoutBundle {
  const change = (frame: LayoutFrame) => sanitizeFrame({ ...frame, ...patch });
  return changeFrames(bundle, target, now, (own, inherited) => {
    if (own.some(({ id }) => id === frameId)) return changeById(own, frameId, change);
    const frame = inherited.find(({ id }) => id === frameId);
    const changed = frame && change(frame);
    return !changed || isSame(frame, changed) ? own : [...own, changed];
  });
}

/** A page takes a frame of its master off by holding it hidden. */
export function removeFrame(
  bundle: LayoutBundle,
  target: FrameTarget,
  frameId: string,
  now = new Date(),
): LayoutBundle {
  return changeFrames(bundle, target, now, (own, inherited) => {
    const frame = inherited.find(({ id }) => id === frameId);
    if (!frame) return removeById(own, frameId);
    const hidden = { ...frame, hidden: true };
    return own.some(({ id }) => id === frameId) ? changeById(own, frameId, () => hidden) : [...own, hidden];
  });
}

export type NewFrame = Omit<LayoutFrame, "id"> & { readonly id?: string };

/** Adds a frame over all others. The id is null when there is no such page or master. */
export function addFrame(
  bundle: LayoutBundle,
  target: FrameTarget,
  spec: NewFrame,
  now = new Date(),
): { readonly bundle: LayoutBundle; readonly id: string | null } {
  const frame = sanitizeFrame({ ...spec, id: spec.id ?? newId() });
  const changed = changeFrames(bundle, target, now, (own) => [...own, frame]);
  return { bundle: changed, id: changed === bundle ? null : frame.id };
}

/** Moves one of the page's own frames over or under the others. */
export function moveFrameLayer(
  bundle: LayoutBundle,
  pageIndex: number,
  frameId: string,
  to: "front" | "back" | "up" | "down",
  now = new Date(),
): LayoutBundle {
  return changeFrames(bundle, { kind: "page", index: pageIndex }, now, (own) => {
    const from = own.findIndex(({ id }) => id === frameId);
    const frame = own[from];
    const last = own.length - 1;
    const place = { front: last, back: 0, up: Math.min(from + 1, last), down: Math.max(from - 1, 0) }[to];
    return !frame || place === from ? own : own.toSpliced(from, 1).toSpliced(place, 0, frame);
  });
}

/** For a layout that the disk refused over a frame without a size. */
export function mendFrames(bundle: LayoutBundle): LayoutBundle {
  const mend = (frames: Frames) => frames.map(sanitizeFrame);
  return {
    ...bundle,
    pages: bundle.pages.map((page) => ({ ...page, frames: mend(page.frames) })),
    masters: bundle.masters.map(({ leftFrames, ...master }) => ({
      ...master,
      frames: mend(master.frames),
      ...(leftFrames && { leftFrames: mend(leftFrames) }),
    })),
  };
}

type Frames = readonly LayoutFrame[];

/** Frames that come back as they were give back the very same bundle. */
function changeFrames(
  bundle: LayoutBundle,
  target: FrameTarget,
  now: Date,
  change: (own: Frames, inherited: Frames) => Frames,
): LayoutBundle {
  if (target.kind === "page") {
    const inherited = inheritedFrames(bundle, target.index);
    return changePage(bundle, target.index, now, (page) => withField(page, "frames", change(page.frames, inherited)));
  }
  const index = bundle.masters.findIndex(({ id }) => id === target.masterId);
  const master = bundle.masters[index];
  if (!master) return bundle;
  const before = masterSideFrames(bundle.document, master, target.side);
  const frames = change(before, []);
  if (frames === before) return bundle;
  const changed = { ...master, [target.side === "right" ? "frames" : "leftFrames"]: frames };
  return { ...bundle, masters: bundle.masters.with(index, stamped(changed, now)) };
}

function sanitizeFrame(frame: LayoutFrame): LayoutFrame {
  return {
    ...frame,
    x: within(frame.x, -MAX_MM, MAX_MM),
    y: within(frame.y, -MAX_MM, MAX_MM),
    width: within(frame.width, MIN_FRAME_MM, MAX_MM),
    height: within(frame.height, MIN_FRAME_MM, MAX_MM),
  };
}

const MAX_MM = 2000;
