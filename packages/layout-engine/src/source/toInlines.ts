/*
 * Flattens a tree of scene nodes into text runs with their looks, then joins neighbours that look
 * alike. A node that is neither text nor a break gives way to its children, in order.
 */
import { isSame, nodesIn, nodeText, type SceneNode, withLineIndents } from "@marlevo/core";
import type { InlineRun } from "./manuscriptSource";

/** The runs of a paragraph. Only what is printed counts: markers and the author's working marks leave no trace. */
export function toInlines(nodes: readonly SceneNode[]): readonly InlineRun[] {
  const joined: InlineRun[] = [];
  for (const run of withLineIndents(nodes.flatMap(runsOf))) {
    const last = joined.at(-1);
    // With both texts blanked only the looks are compared: bold "a" before bold "b" becomes one
    // bold "ab".
    if (last && isSame({ ...last, text: "" }, { ...run, text: "" })) {
      joined[joined.length - 1] = { ...last, text: last.text + run.text };
    } else joined.push(run);
  }
  return joined;
}

function runsOf(node: SceneNode): readonly InlineRun[] {
  if (node.type !== "text" && node.type !== "hardBreak") return nodesIn(node).flatMap(runsOf);
  const text = node.type === "text" ? nodeText(node) : "\n";
  // Empty text gives no run, so an empty paragraph ends up with an empty list.
  return text === "" ? [] : [{ text, ...looksOf(node) }];
}

function looksOf({ marks = [] }: SceneNode): Omit<InlineRun, "text"> {
  const has = (type: string) => marks.some((mark) => mark.type === type);
  const charStyle = marks.find((mark) => mark.type === "layoutCharStyle")?.attrs?.styleId;
  return {
    ...(has("bold") && { bold: true }),
    ...(has("italic") && { italic: true }),
    ...(has("underline") && { underline: true }),
    ...(typeof charStyle === "string" && charStyle !== "" && { charStyle }),
  };
}
