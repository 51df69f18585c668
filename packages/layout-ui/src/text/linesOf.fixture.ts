import { letterBox, signAt, textNodesOf } from "./textNodes";

/** For each block the text of its lines, from all the pages that show it. */
export function linesOf(root: ParentNode): ReadonlyMap<string, readonly string[]> {
  const lines = new Map<string, string[]>();
  for (const element of root.querySelectorAll<HTMLElement>("[data-block]")) {
    const id = element.dataset.block ?? "";
    const found = lines.get(id) ?? [];
    lines.set(id, found);
    const parts = textNodesOf(element);
    const end = parts.at(-1)?.end ?? 0;
    let before = { left: Number.POSITIVE_INFINITY, bottom: 0 };
    for (let offset = 0; offset < end; offset++) {
      const sign = signAt(parts, offset);
      const box = /[\s\u00AD\u200B]/.test(sign) ? undefined : letterBox(parts, offset);
      if (box && (box.left < before.left - 1 || found.length === 0)) found.push("");
      if (box) before = box;
      found.push((found.pop() ?? "") + sign);
    }
  }
  return lines;
}
