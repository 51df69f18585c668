import { type ComponentProps, Fragment, type ReactNode, useRef } from "react";
import { classes } from "../base/classes";
import "./Columns.css";
import { More } from "./More";
import { useFolded } from "./useFolded";

/** Columns side by side. */
export function Columns({ className, ...rest }: ComponentProps<"main">) {
  return <main {...rest} className={classes("mlv-columns", className)} />;
}

export interface SideColumnProps extends ComponentProps<"aside"> {
  /** The left one is 280 wide, the right one 300. */
  readonly side: "left" | "right";
}

export function SideColumn({ side, className, ...rest }: SideColumnProps) {
  return <aside {...rest} className={classes("mlv-side", `mlv-side--${side}`, className)} />;
}

/** Takes the width that is left. */
export function PageColumn({ className, ...rest }: ComponentProps<"section">) {
  return <section {...rest} className={classes("mlv-page-column", className)} />;
}

/** A line of 40 px with its hairline, as the strips of the neighbouring columns. */
export function Strip({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classes("mlv-strip", className)} />;
}

/** A strip of tools. In a narrow column it wraps. */
export function Toolbar({ className, ...rest }: ComponentProps<"div">) {
  return <div role="toolbar" {...rest} className={classes("mlv-strip mlv-strip--tools", className)} />;
}

export interface ToolLineProps extends ComponentProps<"div"> {
  /** The last tools, in groups that give way from the end. */
  readonly late: readonly ReactNode[];
  /** Written on the button that opens those without room. */
  readonly moreText: string;
}

/** A toolbar that never takes a second line from the page. */
export function ToolLine({ late, moreText, className, children, ...rest }: ToolLineProps) {
  const line = useRef<HTMLDivElement>(null);
  const folded = useFolded(line, late.length);
  const groups = late.map((group, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: each group has its fixed place
    <Fragment key={place}>{group}</Fragment>
  ));
  const more = groups.splice(groups.length - folded);
  return (
    <Toolbar {...rest} ref={line} className={classes("mlv-strip--line", className)}>
      {children}
      {groups}
      {folded > 0 && <More text={moreText}>{more}</More>}
    </Toolbar>
  );
}

export interface StatusBarProps extends ComponentProps<"footer"> {
  /** Those that do not fit are left out whole, the last ones first. */
  readonly facts: readonly ReactNode[];
}

export function StatusBar({ facts, className, children, ...rest }: StatusBarProps) {
  return (
    <footer {...rest} className={classes("mlv-status", className)}>
      <div className="mlv-status__facts">
        {facts.map((fact, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: each fact has its fixed place
          <span key={place}>{fact}</span>
        ))}
      </div>
      {children}
    </footer>
  );
}

export interface PanelSectionProps extends Omit<ComponentProps<"section">, "title"> {
  readonly title: string;
  /** Quiet selects that narrow what the section shows. They stand on the line of its heading. */
  readonly controls?: ReactNode;
}

/** A part of a side column under its heading. */
export function PanelSection({ title, controls, className, children, ...rest }: PanelSectionProps) {
  const heading = <h2 className="mlv-heading">{title}</h2>;
  return (
    <section aria-label={title} {...rest} className={classes("mlv-panel-section", className)}>
      {controls ? (
        <div className="mlv-panel-section__head">
          {heading}
          {controls}
        </div>
      ) : (
        heading
      )}
      {children}
    </section>
  );
}
