import { withSlashes } from "../store/joinPath";

/** Also true for the folder itself. Letter case is no difference: on many disks it is none. */
export function isInsideFolder(outer: string, inner: string): boolean {
  const [outside, inside] = [outer, inner].map((path) => `${withSlashes(path).replace(/\/+$/, "").toLowerCase()}/`);
  return inside?.startsWith(outside ?? "") ?? false;
}
