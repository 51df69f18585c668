import type { ComponentProps } from "react";
import { classes } from "./classes";
import "./floating.css";
import { useTopmost } from "./useTopmost";

/** A panel that hangs on the button before it. */
export function Floating({ className, ...rest }: ComponentProps<"fieldset">) {
  return (
    <fieldset {...rest} style={useTopmost()} className={classes("mlv-floating mlv-floating--anchored", className)} />
  );
}
