import { SideColumn } from "@marlevo/kit";
import type { ComponentProps, ReactNode } from "react";
import "./BoardWithPanel.css";

interface BoardWithPanelProps extends ComponentProps<"section"> {
  readonly label: string;
  readonly panelLabel: string;
  readonly panel: ReactNode;
}

/** A board with the column beside it, through which everything can be done without the pointer. */
export function BoardWithPanel({ label, panelLabel, panel, children, ...rest }: BoardWithPanelProps) {
  return (
    <section {...rest} aria-label={label} className="mlv-board-panel">
      <div className="mlv-board-panel__board">{children}</div>
      <SideColumn side="right" aria-label={panelLabel}>
        {panel}
      </SideColumn>
    </section>
  );
}
