/*
 * Shows a floating list of actions, at a point of the window or below a button, and runs the one
 * that is chosen. Both ways in render the same list, which holds no open state: it asks to be
 * closed through `onClose` and stays until its parent stops rendering it. `MenuButton` keeps that
 * state itself, while whoever renders `Menu` must do it. Keys go first to `moveFocus`, and only
 * what it leaves over is tried as a first letter.
 */
import { Fragment, type KeyboardEvent, useRef, useState } from "react";
import { moveFocus } from "../focus/moveFocus";
import { useModalFocus } from "../focus/useModalFocus";
import { usePressOutside } from "../focus/usePressOutside";
import "./floating.css";
import { IconButton, type IconButtonProps } from "./IconButton";
import "./Menu.css";
import { useTopmost } from "./useTopmost";

export interface MenuItem {
  /**
   * Also the React key of the entry, so no two entries of one menu may share a text.
   */
  readonly text: string;
  /** Without it the entry is greyed: it tells why something cannot be done. */
  readonly onChoose?: (() => void) | undefined;
  /** A hairline above it sets it apart from the entries before. */
  readonly apart?: boolean;
}

export interface MenuProps {
  readonly label: string;
  readonly items: readonly MenuItem[];
  readonly onClose: () => void;
  /** Where in the window it opens. */
  readonly at: { readonly x: number; readonly y: number };
}

/** A menu at a point of the window, as for a right click. */
export function Menu({ at, ...rest }: MenuProps) {
  return (
    <span className="mlv-anchor">
      <span className="mlv-menu__point" style={{ left: at.x, top: at.y }} />
      <MenuList {...rest} />
    </span>
  );
}

export type MenuButtonProps = IconButtonProps & { readonly items: readonly MenuItem[] };

/** A button that opens a menu below it. */
export function MenuButton({ items, ...button }: MenuButtonProps) {
  const [open, setOpen] = useState(false);
  // Without a label, only a plain string on the button can name the menu; any other content leaves
  // the name empty.
  const name = button.label ?? (typeof button.children === "string" ? button.children : "");
  return (
    <span className="mlv-anchor">
      <IconButton aria-haspopup="menu" expanded={open} onClick={() => setOpen(true)} {...button} />
      {open && <MenuList label={name} items={items} onClose={() => setOpen(false)} />}
    </span>
  );
}

function MenuList({ label, items, onClose }: Omit<MenuProps, "at">) {
  const menu = useRef<HTMLDivElement>(null);
  useModalFocus(menu, { onEscape: onClose });

  usePressOutside(menu, onClose);

  function onKeyDown(event: KeyboardEvent<HTMLDivElement>) {
    if (event.key === "Tab") onClose();
    else if (!moveFocus(event)) focusLetter(event);
  }

  // The first entry that can be chosen gets tabIndex 0: with a greyed one before it, that is index
  // 1. If all are greyed this is -1 and no entry gets it.
  const first = items.findIndex((item) => item.onChoose);
  return (
    <div
      ref={menu}
      role="menu"
      aria-label={label}
      tabIndex={-1}
      style={useTopmost()}
      className="mlv-floating mlv-floating--anchored mlv-menu"
      onKeyDown={onKeyDown}
    >
      {items.map(({ text, onChoose, apart }, index) => (
        <Fragment key={text}>
          {apart && <hr />}
          <button
            type="button"
            role="menuitem"
            aria-disabled={!onChoose}
            tabIndex={index === first ? 0 : -1}
            className="mlv-menu__item"
            onPointerMove={(event) => event.currentTarget.focus()}
            onClick={() => {
              // A greyed entry is only `aria-disabled`, so it can still take focus and clicks;
              // they end here and the menu stays open.
              if (!onChoose) return;
              // Closing comes first, so where the action sets the same state as `onClose`, the
              // action's value stands.
              onClose();
              onChoose();
            }}
          >
            {text}
          </button>
        </Fragment>
      ))}
    </div>
  );
}

/** A letter goes to the next entry that begins with it. */
function focusLetter(event: KeyboardEvent<HTMLDivElement>): void {
  // Named keys such as "Enter" are longer than one character, and combinations with a modifier are
  // left alone.
  if (event.key.length !== 1 || event.ctrlKey || event.metaKey || event.altKey) return;
  const entries = [...event.currentTarget.querySelectorAll("button")];
  const current = entries.findIndex((entry) => entry.matches(":focus"));
  // The search starts after the focused entry and wraps: with four entries and focus on index 1
  // the order is 2, 3, 0, 1. Without focus, -1 gives the plain order.
  const after = [...entries.slice(current + 1), ...entries.slice(0, current + 1)];
  after
    .find((entry) => entry.textContent.toLocaleLowerCase("es").startsWith(event.key.toLocaleLowerCase("es")))
    ?.focus();
}
