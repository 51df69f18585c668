import { type LayoutBundle, type LayoutFrame, newId } from "@marlevo/core";
import {
  addFrame,
  type EffectiveFrame,
  effectiveFrames,
  type FrameTarget,
  masterFrames,
  type NewFrame,
  removeFrame,
  updateFrame,
} from "@marlevo/layout-engine";
import { useState } from "react";
import { type Cell, createCell } from "../workspace/cell";
import type { FramePreview } from "./framePreview";

/** Changes the layout. A change that gives back the very same bundle is none. */
export type ChangeLayout = (update: (bundle: LayoutBundle) => LayoutBundle, options?: ChangeOptions) => void;

interface ChangeOptions {
  /** The author can take a change back, unless there is to be none. A "part" is taken back with the step before it. */
  readonly history?: boolean | "part";
}

export interface ChosenFrame extends EffectiveFrame {
  readonly page: number;
}

/** The frame that the author works on, and what can be done to frames. */
export interface Frames {
  readonly chosen: ChosenFrame | null;
  /** What is done with the chosen frame: its picture is moved and cut, or its text is written. */
  readonly opened: "picture" | "text" | null;
  readonly preview: Cell<FramePreview>;
  /** null when there is nothing to change. */
  readonly targetOn: (page: number) => FrameTarget | null;
  readonly choose: (page: number, id: string) => void;
  readonly drop: () => void;
  readonly open: (what: Frames["opened"]) => void;
  readonly add: (page: number, frame: NewFrame) => void;
  readonly changeOn: (page: number, id: string, patch: Partial<LayoutFrame>, options?: ChangeOptions) => void;
  /** The chosen one. */
  readonly change: (patch: Partial<LayoutFrame>) => void;
  readonly remove: () => void;
}

export function useFrames(bundle: LayoutBundle, inMaster: boolean, change: ChangeLayout): Frames {
  const [choice, setChoice] = useState<{ readonly page: number; readonly id: string } | null>(null);
  const [opened, setOpened] = useState<Frames["opened"]>(null);
  const [preview] = useState(createCell<FramePreview>);
  const chosen = choice && findFrame(bundle, inMaster, choice);

  const targetOn = (page: number): FrameTarget | null => {
    if (!inMaster) return { kind: "page", index: page };
    const [master] = bundle.masters;
    return master ? { kind: "master", masterId: master.id, side: page === 1 ? "left" : "right" } : null;
  };
  const choose = (page: number, id: string) => {
    if (id !== choice?.id || page !== choice.page) setOpened(null);
    setChoice({ page, id });
  };
  const changeOn: Frames["changeOn"] = (page, id, patch, options) => {
    const target = targetOn(page);
    if (target) change((before) => updateFrame(before, target, id, patch), options);
  };

  return {
    chosen,
    opened: chosen ? opened : null,
    preview,
    targetOn,
    choose,
    drop() {
      setChoice(null);
      setOpened(null);
    },
    open: setOpened,
    add(page, frame) {
      const target = targetOn(page);
      if (!target) return;
      const id = newId();
      change((before) => addFrame(before, target, { ...frame, id }).bundle);
      choose(page, id);
    },
    changeOn,
    change: (patch) => chosen && changeOn(chosen.page, chosen.frame.id, patch),
    remove() {
      const target = chosen && targetOn(chosen.page);
      if (target) change((before) => removeFrame(before, target, chosen.frame.id));
      setChoice(null);
    },
  };
}

function findFrame(
  bundle: LayoutBundle,
  inMaster: boolean,
  { page, id }: { readonly page: number; readonly id: string },
): ChosenFrame | null {
  const frames = inMaster ? masterFrames(bundle, page === 1 ? "left" : "right") : effectiveFrames(bundle, page);
  const found = frames.find(({ frame }) => frame.id === id);
  return found ? { ...found, page } : null;
}
