import { blockIdOf, insertOwnPageParagraph, type LiveEdit, parseBlockId } from "@marlevo/layout-engine";
import type { PageBoundary } from "@marlevo/layout-ui";
import type { ProjectController } from "../../state/projectController";

/** Writes an empty paragraph for a page of its own into a scene. null when it can't, which the author has been told. */
export async function insertOwnPage(
  { loadSceneNodes, saveSceneNodes }: Pick<ProjectController, "loadSceneNodes" | "saveSceneNodes">,
  { blockId, offset }: PageBoundary,
): Promise<{ readonly blockId: string; readonly edit: LiveEdit } | null> {
  const place = parseBlockId(blockId);
  if (!place) return null;
  const { nodeId, index } = place;
  const loaded = await loadSceneNodes(nodeId, 0, Number.POSITIVE_INFINITY);
  const block = loaded?.[index];
  if (!loaded || !block) return null;
  const parts = insertOwnPageParagraph(block, offset);
  const nodes = loaded.toSpliced(index, 1, ...parts);
  if (!(await saveSceneNodes(nodeId, 0, loaded.length - 1, nodes, loaded))) return null;
  const own = index + parts.findIndex((part) => part !== block && !part.content);
  return {
    blockId: blockIdOf({ nodeId, index: own }),
    edit: { nodeId, from: 0, to: Number.POSITIVE_INFINITY, nodes, keepEmpty: own },
  };
}
