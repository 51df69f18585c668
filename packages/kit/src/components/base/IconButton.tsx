import { type ComponentProps, type ReactNode, useState } from "react";
import { ChevronDown } from "../icons/icons";
import { classes } from "./classes";
import "./IconButton.css";

export type IconButtonProps = Omit<ComponentProps<"button">, "children"> & {
  /** What pressing it does, or its keys. Shown while the pointer rests on it. */
  readonly hint?: string | undefined;
  readonly pressed?: boolean | undefined;
  /** Whether what it opens is open. A text button then shows a chevron. */
  readonly expanded?: boolean | undefined;
} & (
    | { readonly icon: ReactNode; readonly label: string; readonly children?: ReactNode }
    | { readonly icon?: undefined; readonly label?: string | undefined; readonly children: ReactNode }
  );

/** A tool in a strip, a row or the header: an icon, a text, or both. */
export function IconButton(props: IconButtonProps) {
  const { icon, label, hint, pressed, expanded, className, disabled, children, ...rest } = props;
  const hasText = children !== undefined;
  // Switched off by its own press, it would let go of the keyboard, and the next key would land nowhere.
  const [hasKeyboard, setHasKeyboard] = useState(false);
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={pressed}
      aria-expanded={expanded}
      title={hasText ? hint : [label, hint].filter(Boolean).join(" · ")}
      {...rest}
      disabled={disabled && !hasKeyboard}
      aria-disabled={disabled || undefined}
      onClick={disabled ? undefined : rest.onClick}
      onFocus={(event) => {
        setHasKeyboard(true);
        rest.onFocus?.(event);
      }}
      onBlur={(event) => {
        setHasKeyboard(false);
        rest.onBlur?.(event);
      }}
      className={classes("mlv-tool", hasText && "mlv-tool--text", className)}
    >
      {icon}
      {children}
      {hasText && !icon && expanded !== undefined && <ChevronDown />}
    </button>
  );
}
