import type { LoreKind } from "../lore/bibleTemplates";
import { nodesIn, nodeText } from "../scene/nodeText";
import { EMPTY_DOCUMENT, type SceneContent, type SceneNode } from "../scene/sceneContent";
import { MAX_LABEL, matchField } from "./fieldLabels";

/**
 * Cuts an author's own sheet into the fields of a ficha: each becomes a subtitle with its text below, in the order of the sheet.
 * A sheet without any field comes back as it is.
 */
export function structureFicha(content: SceneContent, kind: LoreKind): SceneContent {
  const preamble: SceneNode[] = [];
  const sections: { readonly title: string; readonly blocks: SceneNode[] }[] = [];
  const open = (title: string, ...blocks: SceneNode[]) => sections.push({ title, blocks });

  for (const [place, block] of nodesIn(content).entries()) {
    const text = nodeText(block);
    const isTitle = block.type === "chapterTitle";
    if (isTitle || block.type === "subtitle") {
      const field = matchField(kind, text);
      if (field || place > 0 || !isTitle) {
        open(field ?? (text.trim() || "Campo"));
        continue;
      }
    }
    if (block.type === "paragraph") {
      const field = text.trim().length <= MAX_LABEL ? matchField(kind, text) : null;
      if (field) {
        open(field);
        continue;
      }
      const labelled = cutLabel(block, text, kind);
      if (labelled) {
        open(labelled.field, ...labelled.rest);
        continue;
      }
    }
    (sections.at(-1)?.blocks ?? preamble).push(block);
  }

  if (sections.length === 0) return content;
  return {
    type: "doc",
    content: [
      ...preamble,
      ...sections.flatMap(({ title, blocks }) => [
        subtitle(title),
        ...(blocks.length > 0 ? blocks : EMPTY_DOCUMENT.content),
      ]),
    ],
  };
}

/** «Edad: 34» is a field with its text. The text keeps its formatting. */
function cutLabel(block: SceneNode, text: string, kind: LoreKind) {
  const colon = text.indexOf(":");
  const field = colon >= 1 && colon <= 40 ? matchField(kind, text.slice(0, colon)) : null;
  const nodes = field && dropPrefix(nodesIn(block), colon + 1);
  if (!field || !nodes) return null;
  const [first, ...others] = nodes;
  const trimmed = first?.type === "text" ? [{ ...first, text: first.text?.trimStart() ?? "" }, ...others] : nodes;
  const content = trimmed.filter((node) => node.type !== "text" || node.text !== "");
  return { field, rest: content.length > 0 ? [{ ...block, content }] : [] };
}

/** null when something other than text stands among the first characters. */
function dropPrefix(nodes: readonly SceneNode[], cut: number): readonly SceneNode[] | null {
  let left = cut;
  for (const [place, node] of nodes.entries()) {
    if (node.type !== "text") return null;
    const text = node.text ?? "";
    if (text.length > left) return [{ ...node, text: text.slice(left) }, ...nodes.slice(place + 1)];
    left -= text.length;
    if (left === 0) return nodes.slice(place + 1);
  }
  return null;
}

function subtitle(title: string): SceneNode {
  return { type: "subtitle", content: [{ type: "text", text: title }] };
}
