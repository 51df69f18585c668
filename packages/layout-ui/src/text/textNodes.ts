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
