import { blockIdOf, insertOwnPageParagraph, type LiveEdit, parseBlockId } from "@marlevo/layout-engine";
import type { PageBoundary } from "@marlevo/layout-ui";
import type { ProjectController } from "../../state/projectController";

interface OwnPage {
  readonly blockId: string;
  /** What the pages show from now on. */
  readonly edit: LiveEdit;
  /** Gives the scene its text of before, and what the pages then show. */
  readonly takeBack: () => Promise<LiveEdit | null>;
}

/** Writes an empty paragraph for a page of its own into a scene. null when it can't, which the author has been told. */
export async function insertOwnPage(
  { loadSceneNodes, saveSceneNodes }: Pick<ProjectController, "loadSceneNodes" | "saveSceneNodes">,
  { blockId, offset }: PageBoundary,
): Promise<OwnPage | null> {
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
  const whole = { nodeId, from: 0, to: Number.POSITIVE_INFINITY };
  return {
    blockId: blockIdOf({ nodeId, index: own }),
    edit: { ...whole, nodes, keepEmpty: own },
    async takeBack() {
      const isBack = await saveSceneNodes(nodeId, 0, nodes.length - 1, loaded, nodes);
      return isBack ? { ...whole, nodes: loaded } : null;
    },
  };
}
