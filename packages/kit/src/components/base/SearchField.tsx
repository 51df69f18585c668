import type { ComponentProps } from "react";
import { SearchIcon } from "../icons/icons";
import { classes } from "./classes";
import "./SearchField.css";

export interface SearchFieldProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  /** Its name, also written in the empty field. */
  readonly label: string;
  readonly value: string;
  readonly onChange: (value: string) => void;
  /** As the first line of a column, without a box. */
  readonly strip?: boolean;
}

/** The ordinary attributes go to the input, the class name to the box around it. */
export function SearchField({ label, value, onChange, strip, className, ...rest }: SearchFieldProps) {
  return (
    <div className={classes("mlv-search", strip && "mlv-search--strip", className)}>
      <SearchIcon />
      <input
        type="search"
        aria-label={label}
        placeholder={label}
        {...rest}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        className={classes(!strip && "mlv-input")}
      />
    </div>
  );
}
