import { type Point, round } from "@marlevo/core";

// The outlines that furniture is drawn with, as path texts in its box of 100 × 100.

/** A circle. */
export function c(x: number, y: number, radius: number): string {
  return e(x, y, radius, radius);
}

/** An ellipse. */
export function e(x: number, y: number, across: number, down: number): string {
  const half = (to: number) => `A${across} ${down} 0 0 1 ${to} ${y}`;
  return `M${x - across} ${y}${half(x + across)}${half(x - across)}Z`;
}

/** A rectangle, with round corners if wished. */
export function rr(x: number, y: number, width: number, height: number, radius = 0): string {
  const [right, bottom] = [x + width, y + height];
  if (radius === 0) return `M${x} ${y}H${right}V${bottom}H${x}Z`;
  const corner = (toX: number, toY: number) => `A${radius} ${radius} 0 0 1 ${toX} ${toY}`;
  return [
    `M${x + radius} ${y}H${right - radius}${corner(right, y + radius)}`,
    `V${bottom - radius}${corner(right - radius, bottom)}`,
    `H${x + radius}${corner(x, bottom - radius)}`,
    `V${y + radius}${corner(x + radius, y)}Z`,
  ].join("");
}

/** The outline of a crown of leaves: as many bumps as asked for, the first beginning at the top. */
export function scallop(x: number, y: number, radius: number, bumps: number): string {
  const bulge = round(2 * radius * Math.sin(Math.PI / bumps) * 0.62);
  const [first = [x, y], ...others] = ring(bumps, radius, x, y);
  const arcs = [...others, first].map((point) => `A${bulge} ${bulge} 0 0 1 ${point.join(" ")}`);
  return `M${first.join(" ")}${arcs.join("")}Z`;
}

/** Points around a middle, clockwise from the top. */
export function ring(count: number, radius: number, x = 50, y = 50): Point[] {
  return Array.from({ length: count }, (_, index) => {
    const angle = (index / count - 0.25) * 2 * Math.PI;
    return [round(x + radius * Math.cos(angle)), round(y + radius * Math.sin(angle))];
  });
}
