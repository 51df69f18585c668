import { insertOwnPageParagraph, parseBlockId } from "@marlevo/layout-engine";
import type { PageBoundary } from "@marlevo/layout-ui";
import { t } from "../../i18n/t";
import type { ProjectController, StoryPiece } from "../../state/projectController";

/** Writes an empty paragraph for a page of its own into a scene. null when it can't, which the author has been told. */
export async function insertOwnPage(
  { changeScene }: Pick<ProjectController, "changeScene">,
  { blockId, offset }: PageBoundary,
): Promise<StoryPiece | null> {
  const place = parseBlockId(blockId);
  if (!place) return null;
  const { nodeId, index } = place;
  let made: StoryPiece | null = null;
  const isWritten = await changeScene(nodeId, (before) => {
    const block = before.content[index];
    if (!block) throw new Error(t("notice.storyChanged"));
    const content = before.content.toSpliced(index, 1, ...insertOwnPageParagraph(block, offset));
    made = { nodeId, before, after: { ...before, content } };
    return made.after;
  });
  return isWritten ? made : null;
}
