import { nodesIn } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";
import { lineOf } from "./titles";

/** A piece of a scene that becomes a scene of its own. */
export interface ChapterSection {
  /** null for what stands before the first title. */
  readonly title: string | null;
  readonly content: SceneContent;
}

/** One section for each title of the text, with the title as its first block. */
export function splitAtTitles(content: SceneContent): readonly ChapterSection[] {
  const sections: { title: string | null; blocks: SceneNode[] }[] = [];
  for (const block of nodesIn(content)) {
    const current = sections.at(-1);
    if (block.type === "chapterTitle") sections.push({ title: lineOf(block), blocks: [block] });
    else if (current) current.blocks.push(block);
    else sections.push({ title: null, blocks: [block] });
  }
  return sections.map(({ title, blocks }) => ({ title, content: { type: "doc", content: blocks } }));
}
