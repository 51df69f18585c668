import { type ComponentProps, Fragment, type ReactNode } from "react";
import type { Choice } from "./choice";
import { classes } from "./classes";
import { LineButton } from "./LineButton";
import "./SideNav.css";

export interface SideNavEntry<Value> extends Choice<Value> {
  /** A hairline above it sets it apart from the entries before. */
  readonly apart?: boolean;
}

export interface SideNavProps<Value extends string> extends ComponentProps<"nav"> {
  readonly label: string;
  readonly entries: readonly SideNavEntry<Value>[];
  readonly current: Value | null;
  readonly onChoose: (value: Value) => void;
  /** A sentence above the entries. */
  readonly intro?: string;
  /** `LineButton`s that stay in sight below the entries. */
  readonly foot?: ReactNode;
}

/** The menu of sections at the left of a full page. */
export function SideNav<Value extends string>(props: SideNavProps<Value>) {
  const { label, entries, current, onChoose, intro, foot, className, ...rest } = props;
  return (
    <nav aria-label={label} {...rest} className={classes("mlv-side-nav", className)}>
      {intro && <p className="mlv-small mlv-side-nav__intro">{intro}</p>}
      <div className="mlv-side-nav__entries">
        {entries.map(({ value, text, hint, disabled, apart }) => (
          <Fragment key={value}>
            {apart && <hr />}
            <LineButton current={value === current} title={hint} disabled={disabled} onClick={() => onChoose(value)}>
              {text}
            </LineButton>
          </Fragment>
        ))}
      </div>
      {foot && <div className="mlv-side-nav__foot">{foot}</div>}
    </nav>
  );
}
