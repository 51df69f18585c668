import { Slider, type SliderProps } from "@marlevo/kit";
import { decimal } from "./decimal";
import "./ValueSlider.css";

interface ValueSliderProps extends Omit<SliderProps, "label"> {
  readonly label: string;
}

/** A slider whose label tells its value: "Tamaño del ícono: 1,5". */
export function ValueSlider({ label, value, ...rest }: ValueSliderProps) {
  return (
    <Slider
      label={`${label}: ${decimal(value)}`}
      aria-label={label}
      className="mlv-value-slider"
      value={value}
      {...rest}
    />
  );
}
