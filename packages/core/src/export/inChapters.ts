import { nodesIn } from "../scene/nodeText";
import { isSceneBreakText } from "../scene/printedScene";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { lineOf } from "../scene/titles";
import { nameChapters, type SceneInFolder } from "./nameChapters";
import type { ExportScene } from "./readingScene";
import { opensWithTitle } from "./withFrontMatter";

/** The written scenes, those of a chapter together: a reader finds its name above the first one, and a break before each other. */
export function inChapters(scenes: readonly (ExportScene & SceneInFolder)[]): readonly (readonly ExportScene[])[] {
  const written = scenes.filter((scene) => writtenBlocks(scene).length > 0);
  const names = nameChapters(written, opensWithTitle);
  const chapters: ExportScene[][] = [];
  for (const [index, { folder: _, ...scene }] of written.entries()) {
    const title = names[index] ?? null;
    if (title !== null) chapters.push([{ ...scene, title }]);
    else {
      const isParted = isBreak(writtenBlocks(scene)[0]) || isBreak(writtenBlocks(written[index - 1]).at(-1));
      chapters.at(-1)?.push({ title: "", content: docOf([...(isParted ? [] : [BREAK]), ...blocksOf(scene)]) });
    }
  }
  return chapters;
}

/** For a book in which each scene would begin a page. */
export function joinScenes(chapter: readonly ExportScene[]): ExportScene {
  return { title: chapter[0]?.title ?? "", content: docOf(chapter.flatMap(blocksOf)) };
}

const BREAK: SceneNode = { type: "sceneBreak" };

function writtenBlocks(scene: ExportScene | undefined): readonly SceneNode[] {
  return scene ? blocksOf(scene).filter((block) => isBreak(block) || lineOf(block) !== "") : [];
}

function isBreak(block: SceneNode | undefined): boolean {
  return block?.type === "sceneBreak" || isSceneBreakText(lineOf(block));
}

function blocksOf({ content }: ExportScene): readonly SceneNode[] {
  return content ? nodesIn(content) : [];
}

function docOf(content: readonly SceneNode[]): SceneContent {
  return { type: "doc", content };
}
