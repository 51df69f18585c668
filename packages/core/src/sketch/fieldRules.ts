import { clean, finite, isFiniteNumber } from "../record/storedValues";
import { clamp, round } from "./canvas";

// How each kind of field of a drawn map or floor plan is read, from a file or from an editor.
// What doesn't fit takes the fallback.

export function oneOf<Choice extends string>(value: unknown, choices: readonly Choice[], fallback: Choice): Choice {
  return choices.find((choice) => choice === value) ?? fallback;
}

/** The fallback stands as it is, neither clamped nor rounded. */
export function within(value: unknown, least: number, most: number, fallback: number): number {
  return isFiniteNumber(value) ? round(clamp(value, least, most), 2) : fallback;
}

/** "" means no colour of its own. */
export function color(value: unknown, fallback = ""): string {
  return typeof value === "string" && /^#[0-9a-f]{6}$/i.test(value) ? value.toLowerCase() : fallback;
}

/** The name ends up in a style declaration of the drawing, so nothing that could end the declaration stays in it. */
export function fontName(value: unknown): string {
  return typeof value === "string" ? clean(value.replace(/["'`;{}<>\\]/g, ""), 80) : "";
}

/** Degrees of a text, to either side. */
export function textAngle(value: unknown): number {
  return clamp(round(finite(value), 0), -180, 180);
}
