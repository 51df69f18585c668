import type { ComponentProps, ReactNode } from "react";
import { Links } from "./Button";
import { classes } from "./classes";
import "./Entry.css";

export interface EntryProps extends Omit<ComponentProps<"article">, "title"> {
  /** A picture, or the first letter of the name. */
  readonly face?: ReactNode;
  readonly title: ReactNode;
  /** Buttons of the kind "link". */
  readonly actions?: ReactNode;
  readonly children?: ReactNode;
}

/** For what is looked up: a ficha, a board, a version. */
export function Entry({ face, title, actions, className, children, ...rest }: EntryProps) {
  return (
    <article {...rest} className={classes("mlv-entry", face !== undefined && "mlv-entry--faced", className)}>
      {face !== undefined && <div className="mlv-entry__face">{face}</div>}
      <div className="mlv-entry__text">
        <h3 className="mlv-name mlv-name--large">{title}</h3>
        {children}
        {actions && <Links>{actions}</Links>}
      </div>
    </article>
  );
}
