import { type ComponentProps, type ReactNode, type RefObject, useId, useRef } from "react";
import { createPortal } from "react-dom";
import { focusEdge, useModalFocus } from "../focus/useModalFocus";
import { Button } from "./Button";
import { classes } from "./classes";
import "./Dialog.css";

export interface DialogProps extends Omit<ComponentProps<"div">, "title" | "ref"> {
  readonly title: string;
  /** What it is for, in a sentence or two under the title. */
  readonly hint?: ReactNode;
  /** 440 for a question, 640 for a form, 680 for blocks of things, 760 for pictures, 960 for two panes. */
  readonly width?: 440 | 640 | 680 | 760 | 960;
  /** It asks something that cannot wait. */
  readonly alert?: boolean;
  /** Otherwise the first control takes the keyboard. */
  readonly initialFocus?: RefObject<HTMLElement | null>;
  /** Called for Escape. Left out while the dialog may not be closed. */
  readonly onClose?: (() => void) | undefined;
  /** Stands edge to edge in place of the title, which is then only read out. */
  readonly picture?: ReactNode;
  /** For a dialog that decides nothing: the words of a button that closes it, on the line of the title. */
  readonly closeText?: string;
  /** Buttons, in the order in which they are read. */
  readonly actions?: ReactNode;
  readonly children?: ReactNode;
}

export function Dialog(props: DialogProps) {
  const {
    title,
    hint,
    width = 640,
    alert,
    initialFocus,
    onClose,
    closeText,
    picture,
    actions,
    className,
    children,
    ...rest
  } = props;
  const id = useId();
  const box = useRef<HTMLDivElement>(null);
  useModalFocus(box, { initialFocus, onEscape: onClose });

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: a press beside the dialog must not take the keyboard from it
    <div
      className="mlv-backdrop"
      onMouseDown={(event) => event.target === event.currentTarget && event.preventDefault()}
    >
      <Edge onFocus={() => box.current && focusEdge(box.current, "last")} />
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: both roles support it */}
      <div
        ref={box}
        role={alert ? "alertdialog" : "dialog"}
        aria-modal="true"
        aria-labelledby={`${id}title`}
        aria-describedby={alert ? `${id}body` : undefined}
        tabIndex={-1}
        {...rest}
        className={classes("mlv-dialog", `mlv-dialog--${width}`, className)}
      >
        <h2 id={`${id}title`} className={picture ? "mlv-unseen" : "mlv-title mlv-title--dialog mlv-dialog__title"}>
          {title}
        </h2>
        {picture}
        {hint && <p className="mlv-muted mlv-dialog__hint">{hint}</p>}
        <div id={`${id}body`} className="mlv-dialog__body">
          {children}
        </div>
        {actions && <footer className="mlv-dialog__actions">{actions}</footer>}
        {closeText && (
          <Button kind="quiet" className="mlv-dialog__close" disabled={!onClose} onClick={onClose}>
            {closeText}
          </Button>
        )}
      </div>
      <Edge onFocus={() => box.current && focusEdge(box.current, "first")} />
    </div>,
    document.body,
  );
}

/** One of several things that a dialog has to offer, below a hairline. */
export function DialogBlock({ title, className, children, ...rest }: ComponentProps<"section">) {
  return (
    <section aria-label={title} {...rest} className={classes("mlv-dialog__block", className)}>
      {title && <h3 className="mlv-heading">{title}</h3>}
      {children}
    </section>
  );
}

/** Tab reaches it when it leaves the dialog, and is sent back in at the other end. */
function Edge({ onFocus }: { readonly onFocus: () => void }) {
  // biome-ignore lint/a11y: it exists only to take the keyboard and hand it on
  return <span tabIndex={0} onFocus={onFocus} />;
}
