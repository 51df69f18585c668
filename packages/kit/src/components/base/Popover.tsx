import { type ReactNode, useRef, useState } from "react";
import { closeOnEscape } from "../focus/escape";
import { type FocusHolder, rememberFocus } from "../focus/rememberFocus";
import { Floating } from "./Floating";
import { IconButton, type IconButtonProps } from "./IconButton";
import "./Popover.css";

export type PopoverProps = Omit<IconButtonProps, "label" | "icon" | "children" | "expanded" | "ref"> & {
  /** Names the button and what it opens. */
  readonly label: string;
  /** Written on the button; without it the button is the icon alone. */
  readonly text?: ReactNode;
  readonly icon?: ReactNode;
  readonly children: ReactNode | ((close: () => void) => ReactNode);
};

/**
 * A button that opens a panel below it. Only the button and Escape close it, so the author can go on working in the
 * text meanwhile. Whoever came from there with the mouse goes back there. The ordinary attributes go to the button.
 */
export function Popover({ label, text, icon, children, ...rest }: PopoverProps) {
  const [open, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const holder = useRef<FocusHolder>(null);

  function rememberHolder() {
    const { activeElement } = document;
    if (button.current?.parentElement?.contains(activeElement)) return;
    holder.current = activeElement instanceof HTMLButtonElement ? null : rememberFocus(); // from there, this one is the next
  }

  function close() {
    if (!holder.current?.takeBack()) button.current?.focus();
    holder.current = null;
    setOpen(false);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it hears the keys of the button and the panel inside it
    <span className="mlv-anchor" onKeyDown={open ? closeOnEscape(close) : undefined}>
      <IconButton
        ref={button}
        label={label}
        icon={icon}
        expanded={open}
        onPointerDown={rememberHolder}
        onClick={() => (open ? close() : setOpen(true))}
        {...rest}
      >
        {text}
      </IconButton>
      {open && (
        <Floating aria-label={label} className="mlv-popover">
          {typeof children === "function" ? children(close) : children}
        </Floating>
      )}
    </span>
  );
}
