import { PATH_KINDS, type PathKind, SHAPE_KINDS, type ShapeKind } from "@marlevo/core";
import type { ReactNode } from "react";
import { t } from "../../../i18n/t";
import { DESK_ICONS } from "../desk/deskIcons";
import type { DeskTool, ToolGroup } from "../desk/ToolRail";

export type SketchTool = "select" | "hand" | ShapeKind | PathKind | "brush" | "image" | "mark" | "label";

export function isShapeTool(tool: SketchTool): tool is ShapeKind {
  return (SHAPE_KINDS as readonly SketchTool[]).includes(tool);
}

export function isPathTool(tool: SketchTool): tool is PathKind {
  return (PATH_KINDS as readonly SketchTool[]).includes(tool);
}

const LAND =
  "M4.4 13.6c-.5-3 1.3-4 2.8-5.5s2.6-3.6 5.6-3 2.8 2.3 4.8 3.3 2.6 4.2.8 6.2-3.8 1-5.4 2.6-3.6 2-5.5.4-2.8-2-3.1-4z";
const WAY = "M5 19.5C5 11 19 13 19 4.5";

/** Each shows what it draws. */
const ICONS: Readonly<Record<SketchTool, ReactNode>> = {
  ...DESK_ICONS,
  land: <path d={LAND} fill="currentColor" fillOpacity="0.22" />,
  region: <path d={LAND} strokeDasharray="2.6 2.4" />,
  water: <path d={`${LAND}M7.6 11.2c1.4-1.2 2.6 1 4 0s2.4.4 3.6-.4M9 14.4c1.2-1 2.4.8 3.6 0`} />,
  river: (
    <path
      d="M4 20.2 4 18.6C5.6 11.6 16.6 13.6 18.8 3.8h.6C18.6 15 9.4 12.4 7.6 20.2Z"
      fill="currentColor"
      strokeWidth="0.8"
    />
  ),
  road: <path d={WAY} strokeWidth="2" strokeDasharray="3.6 3.2" />,
  border: <path d={WAY} strokeDasharray="5 2.8 0.1 2.8" />,
  trail: <path d={WAY} strokeWidth="2.2" strokeDasharray="0.1 3.7" />,
  brush: (
    <path d="M19.5 4.5 10.6 12.4l1.9 2L20.5 5.6zM10.2 12.8c-2.6-.2-3.6 1.4-3.8 3.2-.1 1.4-.9 2.3-2.4 2.6 3 1.7 7.8 1.2 8.1-2.7 0-.6 0-1-.2-1.5" />
  ),
  mark: (
    <>
      <path d="M12 20.5s6.2-5.6 6.2-10.6a6.2 6.2 0 0 0-12.4 0c0 5 6.2 10.6 6.2 10.6z" />
      <circle cx="12" cy="9.8" r="2.1" />
    </>
  ),
};

const LINE = { isLine: true, hint: t("boards.sketch.drawHint") };

export const SKETCH_TOOLS: readonly ToolGroup<SketchTool>[] = [
  { tools: [tool("select", t("boards.sketch.select")), tool("hand", t("boards.sketch.hand"))] },
  {
    label: t("boards.sketch.terrain"),
    tools: SHAPE_KINDS.map((kind) => tool(kind, t(`boards.sketch.kinds.${kind}`), { ...LINE, closesPx: 14 })),
  },
  {
    label: t("boards.sketch.lines"),
    tools: PATH_KINDS.map((kind) => tool(kind, t(`boards.sketch.kinds.${kind}`), LINE)),
  },
  {
    label: t("boards.sketch.places"),
    tools: [
      tool("brush", t("boards.sketch.brush"), { aims: true, hint: t("boards.sketch.brushHint") }),
      tool("image", t("boards.images.tool"), { hint: t("boards.sketch.imageHint") }),
      tool("mark", t("boards.sketch.mark"), { hint: t("boards.sketch.markHint") }),
      tool("label", t("boards.sketch.text"), { hint: t("boards.sketch.labelHint") }),
    ],
  },
];

function tool(id: SketchTool, label: string, use?: Partial<DeskTool<SketchTool>>): DeskTool<SketchTool> {
  return { id, label, icon: ICONS[id], hint: t("boards.sketch.hint"), ...use };
}
