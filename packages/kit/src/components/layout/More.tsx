import { type FocusEvent, type KeyboardEvent, type MouseEvent, type ReactNode, useRef, useState } from "react";
import { Floating } from "../base/Floating";
import { IconButton } from "../base/IconButton";
import { closeOnEscape } from "../focus/escape";
import { moveFocus } from "../focus/moveFocus";
import { usePressOutside } from "../focus/usePressOutside";
import "./More.css";

export interface MoreProps {
  /** On the button that opens what has no room. */
  readonly text: string;
  readonly children: ReactNode;
}

/** The end of a line: a button that opens the tools that have no room there, in the order they would have had. */
export function More({ text, children }: MoreProps) {
  const [open, setOpen] = useState(false);
  const anchor = useRef<HTMLSpanElement>(null);

  function giveBackKeyboard(): void {
    const box = anchor.current;
    if (box?.contains(document.activeElement)) box.querySelector("button")?.focus();
  }

  function close(): void {
    giveBackKeyboard();
    setOpen(false);
  }

  function leave(): void {
    // A panel that was opened from here stays while the author works in the text.
    if (!anchor.current?.querySelector("fieldset [aria-expanded='true']")) setOpen(false);
  }
  usePressOutside(anchor, leave);

  /** Tab leads on to what lies below the tools. */
  function onBlur({ relatedTarget }: FocusEvent): void {
    if (relatedTarget && !anchor.current?.contains(relatedTarget)) leave();
  }

  function onKeyDown(event: KeyboardEvent<HTMLSpanElement>): void {
    if (isTool(event.target)) moveFocus(event);
    if (!event.defaultPrevented) closeOnEscape(close)(event);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it hears the keys of the button and the tools inside it
    <span ref={anchor} className="mlv-anchor mlv-more" onKeyDown={open ? onKeyDown : undefined} onBlur={onBlur}>
      <IconButton expanded={open} onClick={() => setOpen(!open)}>
        {text}
      </IconButton>
      {open && (
        <Floating
          aria-label={text}
          className="mlv-more__tools"
          // Before the tool acts: what it opens gives the keyboard back to where it was.
          onClickCapture={(press) => endsWith(press) && giveBackKeyboard()}
          onClick={(press) => endsWith(press) && setOpen(false)}
        >
          {children}
        </Floating>
      )}
    </span>
  );
}

/** A tool that is done once it is pressed, and opens no panel of its own beside it. */
function endsWith({ target, currentTarget }: MouseEvent<HTMLElement>): boolean {
  const tool = target instanceof Element ? target.closest("button") : null;
  return tool?.parentElement === currentTarget && !tool.ariaExpanded;
}

/** Not in a panel that was opened from here. */
function isTool(target: EventTarget): boolean {
  return target instanceof HTMLButtonElement && !target.closest("fieldset:not(.mlv-more__tools)");
}
