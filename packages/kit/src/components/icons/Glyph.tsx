import type { ComponentProps } from "react";

export type IconProps = ComponentProps<"svg">;

/** A line drawing in the colour of the button that holds it. It says nothing: the button carries the name. */
export function Glyph(props: IconProps) {
  return (
    <svg
      width="16"
      height="16"
      viewBox="0 0 16 16"
      fill="none"
      stroke="currentColor"
      strokeWidth="1.5"
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
      focusable="false"
      {...props}
    />
  );
}
