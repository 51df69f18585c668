import { type DrawingView, IconButton, RedoIcon, Strip, ToolRule, UndoIcon } from "@marlevo/kit";
import type { KeyboardEvent, ReactNode } from "react";
import { ZoomTools } from "../../../components/ZoomTools";
import { t } from "../../../i18n/t";
import { BoardWithPanel } from "../../lore/boards/editor/BoardWithPanel";
import "./MapDesk.css";
import { type ToolGroup, ToolRail } from "./ToolRail";
import type { MapEdits } from "./useMapEdits";

interface MapDeskProps<Tool extends string> {
  readonly label: string;
  readonly panelLabel: string;
  readonly panel: ReactNode;
  readonly view: DrawingView;
  readonly edits: Pick<MapEdits, "undo" | "redo" | "canUndo" | "canRedo">;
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
  const { label, panelLabel, panel, view, edits, toolsLabel, tools, tool, onTool, lead, strip, children } = props;
  const current = tools.flatMap((group) => group.tools).find(({ id }) => id === tool);

  function onKeyDown(key: KeyboardEvent): void {
    if (!(key.ctrlKey || key.metaKey) || key.altKey || isWritten(key.target)) return;
    const letter = key.key.toLowerCase();
    if (letter === "z" && !key.shiftKey) edits.undo();
    else if (letter === "z" || letter === "y") edits.redo();
    else return;
    key.preventDefault();
  }

  return (
    <BoardWithPanel label={label} panelLabel={panelLabel} panel={panel} onKeyDown={onKeyDown}>
      <Strip className="mlv-desk__strip">
        {lead}
        <b>{current?.label}</b>
        <div className="mlv-desk__way">{strip}</div>
        <IconButton
          icon={<UndoIcon />}
          label={t("boards.sketch.undo")}
          hint="Ctrl+Z"
          disabled={!edits.canUndo}
          onClick={edits.undo}
        />
        <IconButton
          icon={<RedoIcon />}
          label={t("boards.sketch.redo")}
          hint="Ctrl+Y"
          disabled={!edits.canRedo}
          onClick={edits.redo}
        />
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

/** A box for text has its own way back. A slider has none, and is where the author notices having gone too far. */
function isWritten(target: EventTarget): boolean {
  const element = target as Element;
  return element.matches("select, textarea, input:not([type=range], [type=checkbox], [type=radio])");
}
