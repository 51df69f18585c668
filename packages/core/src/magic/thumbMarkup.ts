import { type Point, round } from "../sketch/canvas";

// Thumbnails go into the page as markup: they hold nothing but numbers and colours that the model has cleaned.

type Attributes = Readonly<Record<string, string | number>>;

export function drawing(viewBox: string, parts: readonly string[]): string {
  return tag("svg", { xmlns: "http://www.w3.org/2000/svg", viewBox, role: "img" }, parts);
}

export function tag(name: string, attributes: Attributes, parts: readonly string[] = []): string {
  const written = Object.entries(attributes).map(
    ([key, value]) => ` ${key}="${typeof value === "number" ? round(value, key === "fill-opacity" ? 2 : 1) : value}"`,
  );
  return `<${name}${written.join("")}>${parts.join("")}</${name}>`;
}

export function outlineD(points: readonly Point[], closed: boolean): string {
  const corners = points.map(([x, y]) => `${round(x)} ${round(y)}`);
  return `M${corners.join("L")}${closed ? "Z" : ""}`;
}
