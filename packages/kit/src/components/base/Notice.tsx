import type { ComponentProps } from "react";
import { Button } from "./Button";
import { classes } from "./classes";
import "./Notice.css";

export interface NoticeProps extends ComponentProps<"div"> {
  readonly kind: "error" | "warning" | "info";
  readonly onDismiss: () => void;
  readonly dismissLabel: string;
}

/** One line under the header, edge to edge. It stays until it is closed. */
export function Notice({ kind, onDismiss, dismissLabel, className, children, ...rest }: NoticeProps) {
  return (
    <div
      role={kind === "error" ? "alert" : "status"}
      {...rest}
      className={classes("mlv-notice", `mlv-notice--${kind}`, className)}
    >
      <p>{children}</p>
      {/* A click leaves the keyboard in the text. */}
      <Button kind="quiet" onMouseDown={(event) => event.preventDefault()} onClick={onDismiss}>
        {dismissLabel}
      </Button>
    </div>
  );
}
