/** A text node and where it lies in the text of its element. */
export interface TextPart {
  readonly node: Text;
  readonly start: number;
  readonly end: number;
}

export function textNodesOf(element: Element): readonly TextPart[] {
  const parts: TextPart[] = [];
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  let start = 0;
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const end = start + (node as Text).length;
    parts.push({ node: node as Text, start, end });
    start = end;
  }
  return parts;
}

/**
 * The box of a letter on screen, or undefined when it has none: blanks and soft hyphens at a line's end.
 * A letter that begins a line may have an empty box at the end of the line before, so the last one counts.
 */
export function letterBox(parts: readonly TextPart[], offset: number): DOMRect | undefined {
  const part = partAt(parts, offset);
  if (!part) return undefined;
  const range = document.createRange();
  range.setStart(part.node, offset - part.start);
  range.setEnd(part.node, offset - part.start + 1);
  return [...range.getClientRects()].findLast(({ width, height }) => width > 0.01 || height > 0.01);
}

export function signAt(parts: readonly TextPart[], offset: number): string {
  const part = partAt(parts, offset);
  return part?.node.data[offset - part.start] ?? "";
}

function partAt(parts: readonly TextPart[], offset: number): TextPart | undefined {
  return parts.find(({ start, end }) => start <= offset && offset < end);
}
