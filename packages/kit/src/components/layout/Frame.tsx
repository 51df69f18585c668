import type { ComponentProps, ReactNode } from "react";
import { classes } from "../base/classes";
import "../base/Tabs.css";
import "./Frame.css";

/** The whole window, one thing below the other. `Columns` or a `Screen` takes the height that is left. */
export function Frame({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classes("mlv-frame", className)} />;
}

export interface RunningHeadProps extends ComponentProps<"header"> {
  /** Back, forward and where the author is. */
  readonly place: ReactNode;
  /** Buttons of the class `mlv-tab`. */
  readonly modes: ReactNode;
  readonly actions: ReactNode;
}

/** Two lines, equally tall in every mode, so that changing it never shifts the page. */
export function RunningHead({ place, modes, actions, className, ...rest }: RunningHeadProps) {
  return (
    <header {...rest} className={classes("mlv-head", className)}>
      <div className="mlv-head__place">{place}</div>
      <div className="mlv-head__modes">{modes}</div>
      <div className="mlv-head__actions">{actions}</div>
    </header>
  );
}

export interface BreadcrumbProps extends ComponentProps<"nav"> {
  readonly label: string;
  /** From the outermost to the one shown. */
  readonly path: readonly string[];
}

/** What does not fit leaves from the front, whole titles at a time. */
export function Breadcrumb({ label, path, className, ...rest }: BreadcrumbProps) {
  return (
    <nav aria-label={label} {...rest} className={classes("mlv-breadcrumb", className)}>
      <ol>
        {path.map((title, depth) => (
          <li
            // biome-ignore lint/suspicious/noArrayIndexKey: a folder may be named like the one that holds it
            key={depth}
            title={title}
            aria-current={depth === path.length - 1 ? "location" : undefined}
            style={{ order: -depth }}
          >
            {title}
          </li>
        ))}
      </ol>
    </nav>
  );
}

/** A short upright line between two groups of tools. */
export function ToolRule() {
  return <span className="mlv-tool-rule" />;
}
