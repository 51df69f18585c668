import { ChevronRight } from "../icons/icons";
import "./Chevron.css";
import { classes } from "./classes";

/** Points at what it would open, and down at what is open. */
export function Chevron({ open }: { readonly open: boolean }) {
  return <ChevronRight className={classes("mlv-chevron", open && "mlv-chevron--open")} />;
}
