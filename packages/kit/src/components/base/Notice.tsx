import type { ComponentProps, MouseEvent } from "react";
import { Button } from "./Button";
import { classes } from "./classes";
import "./Notice.css";

export interface NoticeProps extends ComponentProps<"div"> {
  readonly kind: "error" | "warning" | "info";
  readonly onDismiss: () => void;
  readonly dismissLabel: string;
  /** What else can be done about it at once. */
  readonly offer?: { readonly text: string; readonly onTake: () => void } | undefined;
}

/** One line under the header, edge to edge. It stays until it is closed. */
export function Notice({ kind, onDismiss, dismissLabel, offer, className, children, ...rest }: NoticeProps) {
  const onMouseDown = (event: MouseEvent) => event.preventDefault(); // a click leaves the keyboard in the text
  return (
    <div
      role={kind === "error" ? "alert" : "status"}
      {...rest}
      className={classes("mlv-notice", `mlv-notice--${kind}`, className)}
    >
      <p>{children}</p>
      {offer && (
        <Button kind="quiet" onMouseDown={onMouseDown} onClick={offer.onTake}>
          {offer.text}
        </Button>
      )}
      <Button kind="quiet" onMouseDown={onMouseDown} onClick={onDismiss}>
        {dismissLabel}
      </Button>
    </div>
  );
}
