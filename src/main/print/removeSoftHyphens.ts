/**
 * Runs in the page that is about to be printed. Where no line ends, a soft hyphen only keeps readers of the PDF from finding
 * and copying the word; the lines stay as they are.
 */
export function removeSoftHyphens(): void {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  const changes: [Text, string][] = [];
  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    const text = node.data;
    let kept = "";
    let from = 0;
    for (let at = text.indexOf("\u00ad"); at >= 0; at = text.indexOf("\u00ad", at + 1)) {
      range.setStart(node, at);
      range.setEnd(node, at + 1);
      if (range.getBoundingClientRect().width > 0) continue;
      kept += text.slice(from, at);
      from = at + 1;
    }
    if (from > 0) changes.push([node, kept + text.slice(from)]);
  }
  // Only now, or each change would have the page laid out again for the next look.
  for (const [node, text] of changes) node.data = text;
}
