import type { ComponentProps, ReactNode } from "react";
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
  const { icon, label, hint, pressed, expanded, className, children, ...rest } = props;
  const hasText = children !== undefined;
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={pressed}
      aria-expanded={expanded}
      title={hasText ? hint : [label, hint].filter(Boolean).join(" · ")}
      {...rest}
      className={classes("mlv-tool", hasText && "mlv-tool--text", className)}
    >
      {icon}
      {children}
      {hasText && !icon && expanded !== undefined && <ChevronDown />}
    </button>
  );
}
