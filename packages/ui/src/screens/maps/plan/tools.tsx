/*
 * Defines the tools of the plan editor and the groups in which they are offered. `PLAN_TOOLS` is
 * built once as the module loads: `tool` joins an id and a label with its icon, a general hint and
 * whatever sets the tool apart. The opening tools are not written out but made from
 * `OPENING_KINDS`, and two small tests tell callers which family a tool belongs to.
 */
import { OPENING_KINDS, type OpeningKind } from "@marlevo/core";
import type { ReactNode } from "react";
import { t } from "../../../i18n/t";
import { DESK_ICONS } from "../desk/deskIcons";
import type { DeskTool, ToolGroup } from "../desk/ToolRail";

/**
 * `ICONS` is a record over this union, so a new tool without an icon does not compile. Nothing
 * checks that it also stands in `PLAN_TOOLS`, without which it would not be offered.
 */
export type PlanTool =
  "select" | "hand" | "room" | "roundRoom" | "wall" | "floor" | OpeningKind | "stairs" | "item" | "image" | "label";

export function isOpeningTool(tool: PlanTool): tool is OpeningKind {
  // Widened first, because `includes` on a list of opening kinds would not accept the other tools.
  return (OPENING_KINDS as readonly PlanTool[]).includes(tool);
}

/** Dragged from corner to corner. */
export function isRoomTool(tool: PlanTool): boolean {
  return tool === "room" || tool === "roundRoom";
}

/** Each shows what it builds. */
const ICONS: Readonly<Record<PlanTool, ReactNode>> = {
  ...DESK_ICONS,
  room: <path d="M4.5 4.5h15v15h-15z" strokeWidth="2.6" strokeLinejoin="miter" />,
  roundRoom: <circle cx="12" cy="12" r="7.8" strokeWidth="2.6" />,
  wall: <path d="M4.5 16.5v-9h15" strokeWidth="3" strokeLinecap="square" strokeLinejoin="miter" />,
  floor: <path d="M4 5h16v14H4zM4 9.7h16M4 14.3h16M10 5v4.7M15.5 9.7v4.6M8 14.3V19" />,
  door: (
    <>
      <path d="M2.5 18.5h3M18.5 18.5h3M5.5 18.5v-13" />
      <path d="M5.5 5.5a13 13 0 0 1 13 13" strokeDasharray="2.2 2.4" />
    </>
  ),
  double: (
    <>
      <path d="M1.8 17.5h2M20.2 17.5h2M3.8 17.5V9M20.2 17.5V9" />
      <path d="M3.8 9a8.3 8.3 0 0 1 8.2 8.3A8.3 8.3 0 0 1 20.2 9" strokeDasharray="2.2 2.4" />
    </>
  ),
  window: <path d="M2 12h20M5 8.5h14v7H5z" />,
  arch: <path d="M4.5 20v-8a7.5 7.5 0 0 1 15 0v8M8.5 20v-7.5a3.5 3.5 0 0 1 7 0V20M4.5 20h4M15.5 20h4" />,
  stairs: <path d="M3.5 19.5h4.3v-4.7H12v-4.6h4.2V5.5h4.3" />,
  item: (
    <path d="M6.5 11V7.5A2.5 2.5 0 0 1 9 5h6a2.5 2.5 0 0 1 2.5 2.5V11M6.5 15.5v-3a1.75 1.75 0 0 0-3.5 0c0 .8.5 1.3 1 1.6V18h16v-3.9c.5-.3 1-.8 1-1.6a1.75 1.75 0 0 0-3.5 0v3zM6 18v1.8M18 18v1.8" />
  ),
};

const ROOM = { hint: t("boards.plan.roomHint") };
/**
 * Shared by walls and floors; `floor` copies it and adds a `closesPx` of 12.
 */
const LINE = { isLine: true, hint: t("boards.plan.drawHint") };

/**
 * Has to stand below `ICONS`, `ROOM` and `LINE`, which are read while the list is built. `tool`
 * may stand further down, since a function declaration is hoisted.
 */
export const PLAN_TOOLS: readonly ToolGroup<PlanTool>[] = [
  { tools: [tool("select", t("boards.sketch.select")), tool("hand", t("boards.sketch.hand"))] },
  {
    label: t("boards.plan.build"),
    tools: [
      tool("room", t("boards.plan.tools.room"), ROOM),
      tool("roundRoom", t("boards.plan.tools.roundRoom"), ROOM),
      tool("wall", t("boards.plan.tools.wall"), LINE),
      tool("floor", t("boards.plan.tools.floor"), { ...LINE, closesPx: 12 }),
    ],
  },
  {
    label: t("boards.plan.openingsGroup"),
    tools: [
      ...OPENING_KINDS.map((kind) =>
        tool(kind, t(`boards.plan.openings.${kind}`), { aims: true, hint: t("boards.plan.openingHint") }),
      ),
      tool("stairs", t("boards.plan.tools.stairs"), { hint: t("boards.plan.stairsHint") }),
      tool("item", t("boards.plan.tools.item"), { hint: t("boards.plan.itemHint") }),
      tool("image", t("boards.images.tool"), { hint: t("boards.sketch.imageHint") }),
      tool("label", t("boards.plan.tools.label"), { hint: t("boards.sketch.labelHint") }),
    ],
  },
];

function tool(id: PlanTool, label: string, use?: Partial<DeskTool<PlanTool>>): DeskTool<PlanTool> {
  // `use` is spread last, so its hint replaces the general one: `room` gets the hint from `ROOM`,
  // while `select` and `hand`, which pass nothing, keep the general hint.
  return { id, label, icon: ICONS[id], hint: t("boards.plan.hint"), ...use };
}
