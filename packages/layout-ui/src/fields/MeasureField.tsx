import { TextInput } from "@marlevo/kit";
import "./MeasureField.css";
import { useMeasure } from "./useMeasure";

interface MeasureFieldProps {
  /** With its unit: "Ancho (mm)". Only what stands before it is written. */
  readonly label: string;
  readonly mm: number;
  readonly onChange: (mm: number) => void;
}

export function MeasureField({ label, mm, onChange }: MeasureFieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is a component
    <label className="mlv-mm" title={label}>
      {label.replace(/ \(.*/, "")}
      <TextInput
        {...useMeasure(mm, onChange, 1)}
        className="mlv-mm__input"
        aria-label={label}
        onFocus={({ target }) => target.select()}
      />
    </label>
  );
}
