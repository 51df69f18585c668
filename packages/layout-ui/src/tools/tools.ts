import type { SizeMm } from "@marlevo/core";
import { HandIcon, PointerIcon, ShapeIcon, TypeIcon } from "@marlevo/kit";
import { type NewFrame, STYLE_IDS } from "@marlevo/layout-engine";
import type { ComponentType } from "react";

/** What the author's pointer does on the pages. */
export interface Tool {
  readonly name: "select" | "hand" | "text" | "shape";
  readonly label: "toolSelect" | "toolHand" | "toolText" | "toolShape";
  readonly Icon: ComponentType;
  /** The letter that takes it. */
  readonly letter?: string;
  /** Moves the ground instead of what lies on it. */
  readonly isHand?: boolean;
  /** The frame that it makes where a page is pressed. */
  readonly draws?: Omit<NewFrame, "x" | "y"> & SizeMm;
}

export const SELECT: Tool = { name: "select", label: "toolSelect", Icon: PointerIcon, letter: "v" };

export const TOOLS: readonly Tool[] = [
  SELECT,
  { name: "hand", label: "toolHand", Icon: HandIcon, letter: "h", isHand: true },
  {
    name: "text",
    label: "toolText",
    Icon: TypeIcon,
    letter: "t",
    draws: { kind: "text", width: 60, height: 20, text: "", paragraphStyleId: STYLE_IDS.body },
  },
  { name: "shape", label: "toolShape", Icon: ShapeIcon, draws: { kind: "shape", width: 40, height: 40 } },
];
