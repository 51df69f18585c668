/*
 * Draws a strip of tabs and, if there are children, the panel they belong to. The parent holds the
 * current value: an arrow key moves the focus through `moveFocus`, the tab it returns is clicked,
 * and that click reports the value through `onChange`. The selection changes only when the parent
 * passes the new value back.
 */
import { type ComponentProps, type ReactNode, useId } from "react";
import { moveFocus } from "../focus/moveFocus";
import type { Choice } from "./choice";
import { classes } from "./classes";
import "./Tabs.css";

export interface TabsProps<Value extends string> extends Omit<ComponentProps<"div">, "onChange"> {
  readonly label: string;
  /**
   * Values must differ within a strip, as they serve as React keys and as parts of the element
   * ids.
   */
  readonly tabs: readonly Choice<Value>[];
  readonly value: Value;
  readonly onChange: (value: Value) => void;
  /** What the current tab shows. */
  readonly children?: ReactNode;
}

/** The arrow keys show the next tab at once. The ordinary attributes go to the strip of tabs. */
export function Tabs<Value extends string>(props: TabsProps<Value>) {
  const { label, tabs, value, onChange, className, children, ...rest } = props;
  // Prefixes the ids that tie tabs and panel together, so two strips with equal values on one page
  // don't clash.
  const id = useId();
  return (
    <>
      <div
        role="tablist"
        aria-label={label}
        {...rest}
        className={classes("mlv-tabs", className)}
        onKeyDown={(event) => moveFocus(event)?.click()}
      >
        {tabs.map((tab) => (
          <button
            key={tab.value}
            type="button"
            role="tab"
            id={`${id}${tab.value}`}
            aria-selected={tab.value === value}
            aria-controls={children === undefined ? undefined : `${id}panel`}
            tabIndex={tab.value === value ? 0 : -1}
            title={tab.hint}
            disabled={tab.disabled}
            className="mlv-tab"
            onClick={() => onChange(tab.value)}
          >
            {tab.text}
          </button>
        ))}
      </div>
      {children !== undefined && (
        <div role="tabpanel" id={`${id}panel`} aria-labelledby={`${id}${value}`}>
          {children}
        </div>
      )}
    </>
  );
}
