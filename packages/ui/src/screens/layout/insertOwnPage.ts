import { blockIdOf, insertOwnPageParagraph, parseBlockId } from "@marlevo/layout-engine";
import type { PageBoundary } from "@marlevo/layout-ui";
import { t } from "../../i18n/t";
import type { ProjectController, StoryPiece } from "../../state/projectController";

interface OwnPage {
  readonly blockId: string;
  readonly piece: StoryPiece;
}

/** Writes an empty paragraph for a page of its own into a scene. null when it can't, which the author has been told. */
export async function insertOwnPage(
  { changeScene }: Pick<ProjectController, "changeScene">,
  { blockId, offset }: PageBoundary,
): Promise<OwnPage | null> {
  const place = parseBlockId(blockId);
  if (!place) return null;
  const { nodeId, index } = place;
  let made: OwnPage | null = null;
  const isWritten = await changeScene(nodeId, (before) => {
    const block = before.content[index];
    if (!block) throw new Error(t("notice.storyChanged"));
    const parts = insertOwnPageParagraph(block, offset);
    const after = { ...before, content: before.content.toSpliced(index, 1, ...parts) };
    const own = index + parts.findIndex((part) => part !== block);
    made = { blockId: blockIdOf({ nodeId, index: own }), piece: { nodeId, before, after } };
    return after;
  });
  return isWritten ? made : null;
}
