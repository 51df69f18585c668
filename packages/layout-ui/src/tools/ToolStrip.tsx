import type { ReactNode } from "react";
import { useLabels } from "../workspace/labels";
import "./ToolStrip.css";
import { TOOLS, type Tool } from "./tools";

interface ToolStripProps {
  readonly tool: Tool;
  readonly onTool: (tool: Tool) => void;
  /** The picture tool, which opens a list. */
  readonly children?: ReactNode;
}

export function ToolStrip({ tool, onTool, children }: ToolStripProps) {
  const labels = useLabels();
  return (
    <div
      role="toolbar"
      aria-label={labels.tools}
      aria-orientation="vertical"
      className="mlv-tool-strip"
      onMouseDown={(press) => press.preventDefault()} // the pages keep the keyboard
    >
      {TOOLS.map((each) => {
        const { name, label, Icon, letter } = each;
        return [
          name === "shape" && children,
          <button
            key={name}
            type="button"
            aria-label={labels[label]}
            title={[labels[label], letter?.toUpperCase()].filter(Boolean).join(" · ")}
            aria-pressed={each === tool}
            onClick={() => onTool(each)}
          >
            <Icon />
          </button>,
        ];
      })}
    </div>
  );
}
