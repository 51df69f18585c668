import { nodesIn, nodeText, type SceneNode } from "@marlevo/core";
import { STYLE_IDS } from "../styles/styleIds";
import type { LetterOffset } from "../text/textOffset";

/** The block with an empty paragraph for a page of its own at that letter, or after it when none is named. */
export function insertOwnPageParagraph(node: SceneNode, offset: LetterOffset | null): readonly SceneNode[] {
  const ownPage = { type: "paragraph", attrs: { layoutStyle: STYLE_IDS.ownPage } };
  const content = nodesIn(node);
  const text = content.map(lettersOf).join("");
  if (offset === null || offset >= text.length) return [node, ownPage];
  const cut = wordStart(text, offset);
  if (cut <= 0) return [ownPage, node];
  const [before, after] = splitInline(content, cut);
  return [{ ...node, content: before }, ownPage, { ...node, content: after }];
}

/** A page may end inside a hyphenated word, but the author's word stays whole. */
function wordStart(text: string, offset: number): number {
  if (/^\s/.test(text.slice(offset))) return offset;
  return offset - (/\S*$/.exec(text.slice(0, offset))?.[0].length ?? 0);
}

/** A marker at the cut stays with the letter before it. */
function splitInline(content: readonly SceneNode[], offset: number): readonly [SceneNode[], SceneNode[]] {
  const before: SceneNode[] = [];
  const after: SceneNode[] = [];
  let left = offset;
  for (const node of content) {
    const text = lettersOf(node);
    if (after.length === 0 && text.length <= left) before.push(node);
    else if (left <= 0) after.push(node);
    else {
      before.push({ ...node, text: text.slice(0, left) });
      after.push({ ...node, text: text.slice(left) });
    }
    left = Math.max(0, left - text.length);
  }
  return [before, after];
}

function lettersOf(node: SceneNode): string {
  if (node.type === "hardBreak") return "\n";
  return node.type === "text" ? nodeText(node) : "";
}
