import { moveFocus } from "@marlevo/kit";
import { inks } from "../../../i18n/es/inks";
import { t } from "../../../i18n/t";
import "./Swatches.css";

interface SwatchesProps {
  readonly label: string;
  /** The label is only read out: a heading above says the same. */
  readonly quiet?: boolean;
  readonly colors: readonly string[];
  /** "" for the colour that a thing has from the start. */
  readonly value: string;
  /** From the name of a colour. */
  readonly nameOf: (colorName: string) => string;
  readonly onChange: (color: string) => void;
  /** Offers the colour from the start too. */
  readonly hasDefault?: boolean;
}

/** The inks of maps and plans, one stop for the Tab key. */
export function Swatches({ label, quiet, colors, value, nameOf, onChange, hasDefault = false }: SwatchesProps) {
  const stop = colors.includes(value) || hasDefault ? value : colors[0];
  const press = (color: string) => ({
    "aria-pressed": color === value,
    tabIndex: color === stop ? 0 : -1,
    onClick: () => onChange(color),
  });
  return (
    <fieldset className="mlv-swatches" onKeyDown={moveFocus}>
      <legend className={quiet ? "mlv-unseen" : "mlv-label"}>{label}</legend>
      {hasDefault && (
        <button type="button" className="mlv-chip" {...press("")}>
          {t("boards.sketch.defaultColor")}
        </button>
      )}
      <div>
        {colors.map((color) => {
          const name = nameOf(inks[color] ?? color);
          return (
            <button
              key={color}
              type="button"
              aria-label={name}
              title={name}
              style={{ "--ink": color }}
              {...press(color)}
            />
          );
        })}
      </div>
    </fieldset>
  );
}
