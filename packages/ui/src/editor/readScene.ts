import { EMPTY_DOCUMENT, type SceneContent, type SceneNode } from "@marlevo/core";
import { getSchema } from "@tiptap/core";
import { Fragment, Mark, type Node, type Schema } from "@tiptap/pm/model";
import { editorExtensions } from "./editorExtensions";

/**
 * The text as the editor shows it, or null when it holds something that the editor does not know, from a newer version perhaps.
 * Ask before opening an editor: it would show an empty page instead, and the next key press would save that over the scene.
 */
export function readScene(content: SceneContent): SceneContent | null {
  schema ??= getSchema(editorExtensions());
  try {
    const doc = tidyMarks(schema.nodeFromJSON(withoutEmptyTexts(content)));
    if (doc.type !== schema.topNodeType) return null;
    if (doc.childCount === 0) return EMPTY_DOCUMENT;
    doc.check();
    return doc.toJSON();
  } catch (error) {
    if (error instanceof RangeError) return null;
    throw error;
  }
}

let schema: Schema | undefined;

// Two blemishes that other writers leave, and that the toolkit refuses to read.

function withoutEmptyTexts<T extends SceneContent | SceneNode>(parent: T): T {
  if (!Array.isArray(parent?.content)) return parent;
  const inside: readonly SceneNode[] = parent.content;
  return {
    ...parent,
    content: inside.filter((node) => node?.type !== "text" || node.text !== "").map(withoutEmptyTexts),
  };
}

/** Each mark once. */
function tidyMarks(node: Node): Node {
  if (node.isText) return node.mark(node.marks.reduce((set, mark) => mark.addToSet(set), Mark.none));
  return node.copy(Fragment.fromArray(node.children.map(tidyMarks)));
}
