import { SideColumn } from "@marlevo/kit";
import type { ReactNode } from "react";
import "./BoardWithPanel.css";

interface BoardWithPanelProps {
  readonly label: string;
  readonly panelLabel: string;
  readonly panel: ReactNode;
  readonly children: ReactNode;
}

/** A board with the column beside it, through which everything can be done without the pointer. */
export function BoardWithPanel({ label, panelLabel, panel, children }: BoardWithPanelProps) {
  return (
    <section aria-label={label} className="mlv-board-panel">
      <div className="mlv-board-panel__board">{children}</div>
      <SideColumn side="right" aria-label={panelLabel}>
        {panel}
      </SideColumn>
    </section>
  );
}
