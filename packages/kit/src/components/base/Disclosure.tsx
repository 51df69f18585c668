/*
 * Wraps the browser's own details element and keeps its state in React as well, so that the
 * chevron turns with it.
 */
import { type ComponentProps, type ReactNode, useState } from "react";
import { Chevron } from "./Chevron";
import { classes } from "./classes";
import "./Disclosure.css";

export interface DisclosureProps extends Omit<ComponentProps<"details">, "title" | "onToggle"> {
  readonly title: ReactNode;
  /** From the start. */
  readonly open?: boolean;
  readonly onOpen?: () => void;
}

/** A line that opens on what it names. Several below each other share their hairlines. */
export function Disclosure({ title, open = false, onOpen, className, children, ...rest }: DisclosureProps) {
  // The prop counts only at the first render; changing it later neither opens nor closes.
  const [isOpen, setOpen] = useState(open);
  return (
    <details
      {...rest}
      open={isOpen}
      onToggle={(event) => {
        // The browser has already switched the element; without this, the state would lag behind
        // it.
        setOpen(event.currentTarget.open);
        // Closing toggles too, but is not reported.
        if (event.currentTarget.open) onOpen?.();
      }}
      className={classes("mlv-disclosure", className)}
    >
      <summary>
        <Chevron open={isOpen} />
        {title}
      </summary>
      <div>{children}</div>
    </details>
  );
}
