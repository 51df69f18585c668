import type { Board } from "@marlevo/core";
import { type DrawingView, Strip, ToolRule } from "@marlevo/kit";
import type { ReactNode } from "react";
import { ZoomTools } from "../../../components/ZoomTools";
import { BoardWithPanel } from "../../lore/boards/editor/BoardWithPanel";
import { WayBackTools } from "../../lore/boards/editor/WayBackTools";
import "./MapDesk.css";
import { type ToolGroup, ToolRail } from "./ToolRail";

interface MapDeskProps<Tool extends string> {
  readonly board: Board;
  readonly label: string;
  readonly panelLabel: string;
  readonly panel: ReactNode;
  readonly view: DrawingView;
  readonly toolsLabel: string;
  readonly tools: readonly ToolGroup<Tool>[];
  readonly tool: Tool;
  readonly onTool: (tool: Tool) => void;
  /** What stands before the name of the current tool. */
  readonly lead?: ReactNode;
  /** What stands beside the name of the current tool: how it is used, or its options. */
  readonly strip: ReactNode;
  /** The `MapStage`. */
  readonly children: ReactNode;
}

/** Where maps and floor plans are drawn: tools at the left, a strip above, the sheet, and the panel. */
export function MapDesk<Tool extends string>(props: MapDeskProps<Tool>) {
  const { board, label, panelLabel, panel, view, toolsLabel, tools, tool, onTool, lead, strip, children } = props;
  const current = tools.flatMap((group) => group.tools).find(({ id }) => id === tool);

  return (
    <BoardWithPanel label={label} panelLabel={panelLabel} panel={panel}>
      <Strip className="mlv-desk__strip">
        {lead}
        <b>{current?.label}</b>
        <div className="mlv-desk__way">{strip}</div>
        <WayBackTools board={board} />
        <ToolRule />
        <ZoomTools view={view} />
      </Strip>
      <div className="mlv-desk">
        <ToolRail label={toolsLabel} groups={tools} current={tool} onChoose={onTool} />
        {children}
      </div>
    </BoardWithPanel>
  );
}

/** How the current tool is used, on one line. */
export function ToolHint({ children }: { readonly children: string }) {
  return (
    <p className="mlv-small mlv-cut" title={children}>
      {children}
    </p>
  );
}
