import "react";

declare module "react" {
  /** A component hands a measure or a colour to its style sheet as a property of its own. */
  interface CSSProperties {
    [property: `--${string}`]: string | number | undefined;
  }
}
