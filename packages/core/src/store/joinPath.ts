/** Joins with single slashes; an absolute path stays absolute. */
export function joinPath(...segments: readonly string[]): string {
  const [first = "", ...rest] = segments.filter((segment) => segment !== "").map(withSlashes);
  const start = first.replace(/\/+$/, "");
  return [start, ...rest.map((segment) => segment.replace(/^\/+|\/+$/g, ""))].join("/");
}

/** Backslashes separate folders in Windows paths only; anywhere else they belong to a name. */
export function withSlashes(path: string): string {
  return /^([a-z]:|\\\\)/i.test(path) ? path.replaceAll("\\", "/") : path;
}
