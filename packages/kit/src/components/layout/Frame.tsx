import { type ComponentProps, type ReactNode, useRef } from "react";
import { classes } from "../base/classes";
import "../base/Tabs.css";
import "./Frame.css";
import { More } from "./More";
import { useFolded } from "./useFolded";
import { useSmallWindow } from "./useSmallWindow";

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
  /** Between the actions and those that leave the page. It is never folded away. */
  readonly status?: ReactNode;
  readonly exits?: ReactNode;
  /** On the button that opens the actions where they have no room. */
  readonly moreText: string;
}

/** Two lines, equally tall in every mode, so that changing it never shifts the page. In a small window it is one. */
export function RunningHead(props: RunningHeadProps) {
  const { place, modes, actions, status, exits, moreText, className, ...rest } = props;
  const line = useRef<HTMLDivElement>(null);
  const hasNoRoom = useFolded(line) > 0;
  const isFolded = useSmallWindow() || hasNoRoom;
  return (
    <header {...rest} className={classes("mlv-head", className)}>
      <div className="mlv-head__place">{place}</div>
      <div className="mlv-head__modes">{modes}</div>
      <div ref={line} className="mlv-head__actions">
        {!isFolded && actions}
        {status}
        {!isFolded && exits}
        {isFolded && (
          <More text={moreText}>
            {actions}
            <ToolRule />
            {exits}
          </More>
        )}
      </div>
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
