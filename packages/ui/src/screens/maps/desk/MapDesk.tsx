import { Strip, ToolRule } from "@marlevo/kit";
import type { ReactNode } from "react";
import { ZoomTools } from "../../../components/ZoomTools";
import { t } from "../../../i18n/t";
import { BoardWithPanel } from "../../lore/boards/editor/BoardWithPanel";
import { WayBackTools } from "../../lore/boards/editor/WayBackTools";
import "./MapDesk.css";
import { findTool, type ToolGroup, ToolRail } from "./ToolRail";
import type { Desk, ThingRef } from "./useDesk";

interface MapDeskProps<Tool extends string, Ref extends ThingRef> {
  readonly desk: Desk<Tool, Ref>;
  readonly tools: readonly ToolGroup<Tool | "select">[];
  readonly label: string;
  readonly panelLabel: string;
  readonly panel: ReactNode;
  /** What stands before the name of the current tool. */
  readonly lead?: ReactNode;
  /** The options of the current tool, in place of how it is used. */
  readonly options?: ReactNode;
  /** The `MapStage`. */
  readonly children: ReactNode;
}

/** Where maps and floor plans are drawn: tools at the left, a strip above, the sheet, and the panel. */
export function MapDesk<Tool extends string, Ref extends ThingRef>(props: MapDeskProps<Tool, Ref>) {
  const { desk, tools, label, panelLabel, panel, lead, options, children } = props;
  const { board, view, stage, tool, setTool, choose, tell, problem } = desk;
  const { label: name, hint } = findTool(tools, tool);
  const usage = options || (
    <p className="mlv-small mlv-cut" title={hint}>
      {hint}
    </p>
  );
  return (
    <BoardWithPanel label={label} panelLabel={panelLabel} panel={panel}>
      <Strip className="mlv-desk__strip">
        {lead}
        <b>{name}</b>
        <div className="mlv-desk__way">{problem ? <p role="alert">{problem}</p> : usage}</div>
        <WayBackTools board={board} onStep={() => choose(null)} />
        <ToolRule />
        <ZoomTools view={view} />
      </Strip>
      <div className="mlv-desk">
        <ToolRail
          label={t("boards.sketch.tools")}
          groups={tools}
          current={tool}
          onChoose={(next) => {
            setTool(next);
            tell("");
            stage.current?.focus({ preventScroll: true }); // the keys belong to the drawing now
          }}
        />
        {children}
      </div>
    </BoardWithPanel>
  );
}
