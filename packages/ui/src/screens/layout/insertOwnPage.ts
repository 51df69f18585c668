import { isSame, type SceneNode } from "@marlevo/core";
import { blockIdOf, insertOwnPageParagraph, type LiveEdit, parseBlockId } from "@marlevo/layout-engine";
import type { PageBoundary } from "@marlevo/layout-ui";
import { t } from "../../i18n/t";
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
  { changeScene }: Pick<ProjectController, "changeScene">,
  { blockId, offset }: PageBoundary,
): Promise<OwnPage | null> {
  const place = parseBlockId(blockId);
  if (!place) return null;
  const { nodeId, index } = place;
  let before: readonly SceneNode[] = [];
  let nodes = before;
  let own = index;
  const isWritten = await changeScene(nodeId, (scene) => {
    const block = scene.content[index];
    if (!block) throw new Error(t("notice.storyChanged"));
    const parts = insertOwnPageParagraph(block, offset);
    own = index + parts.findIndex((part) => part !== block && !part.content);
    before = scene.content;
    nodes = before.toSpliced(index, 1, ...parts);
    return { ...scene, content: nodes };
  });
  if (!isWritten) return null;
  return {
    blockId: blockIdOf({ nodeId, index: own }),
    edit: { nodeId, nodes, keepEmpty: own },
    async takeBack() {
      const isBack = await changeScene(nodeId, (scene) => {
        if (!isSame(scene.content, nodes)) throw new Error(t("notice.storyChanged")); // what was written since is not written over
        return { ...scene, content: before };
      });
      return isBack ? { nodeId, nodes: before } : null;
    },
  };
}
