import { SideColumn } from "@marlevo/kit";
import type { ReactNode } from "react";
import "./BoardEditor.css";

export interface BoardEditorProps {
  readonly label: string;
  readonly panelLabel: string;
  readonly panel: ReactNode;
  readonly children: ReactNode;
}

/** A board with the column beside it, through which everything can be done without the pointer. */
export function BoardEditor({ label, panelLabel, panel, children }: BoardEditorProps) {
  return (
    <section aria-label={label} className="mlv-board-editor">
      <div className="mlv-board-editor__board">{children}</div>
      <SideColumn side="right" aria-label={panelLabel}>
        {panel}
      </SideColumn>
    </section>
  );
}
