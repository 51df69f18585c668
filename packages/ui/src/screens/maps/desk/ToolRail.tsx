import { Glyph, moveFocus } from "@marlevo/kit";
import type { ReactNode } from "react";
import "./ToolRail.css";

export interface DeskTool<Id extends string> {
  readonly id: Id;
  readonly label: string;
  /** Strokes in a square of 24. */
  readonly icon: ReactNode;
  /** How it is used. */
  readonly hint: string;
  /** It draws point by point. */
  readonly isLine?: boolean;
  /** So near the first point a press ends the drawing too. */
  readonly closesPx?: number;
  /** It shows where it would act before it is pressed. */
  readonly aims?: boolean;
}

export interface ToolGroup<Id extends string> {
  /** Read out only. */
  readonly label?: string;
  readonly tools: readonly DeskTool<Id>[];
}

export function findTool<Id extends string>(groups: readonly ToolGroup<Id>[], id: Id): DeskTool<Id> {
  return groups.flatMap(({ tools }) => tools).find((tool) => tool.id === id) as DeskTool<Id>;
}

interface ToolRailProps<Id extends string> {
  readonly label: string;
  readonly groups: readonly ToolGroup<Id>[];
  readonly current: Id;
  readonly onChoose: (id: Id) => void;
}

/** The tools at the left of a drawing, one stop for the Tab key. */
export function ToolRail<Id extends string>({ label, groups, current, onChoose }: ToolRailProps<Id>) {
  const count = groups.reduce((sum, { tools }) => sum + tools.length, 0);
  return (
    <div
      role="toolbar"
      aria-orientation="vertical"
      aria-label={label}
      className="mlv-rail"
      style={{ "--tools": count }}
      onKeyDown={moveFocus}
    >
      {groups.map(({ label: name, tools }) => (
        <fieldset key={tools[0]?.id} aria-label={name}>
          {tools.map((tool) => (
            <button
              key={tool.id}
              type="button"
              title={tool.label}
              aria-label={tool.label}
              aria-pressed={tool.id === current}
              tabIndex={tool.id === current ? 0 : -1}
              onClick={() => onChoose(tool.id)}
            >
              <Glyph viewBox="0 0 24 24" width="20" height="20" strokeWidth="1.6">
                {tool.icon}
              </Glyph>
            </button>
          ))}
        </fieldset>
      ))}
    </div>
  );
}
