import type { BinderNode } from "../binder/binderNode";
import { nodesIn } from "../scene/nodeText";
import { isSceneBreakText } from "../scene/printedScene";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { isChapterLine, lineOf } from "../scene/titles";
import type { ExportScene } from "./readingScene";
import { opensWithTitle } from "./withFrontMatter";

export interface PlacedScene extends ExportScene {
  readonly folder: Pick<BinderNode, "id" | "title">;
}

/**
 * The written scenes, those of a chapter together. Whoever keeps a chapter as a folder of scenes names them for the work alone:
 * a reader finds the folder's name above the first one, and a break before each other.
 */
export function inChapters(scenes: readonly PlacedScene[]): readonly (readonly ExportScene[])[] {
  const chapters: ExportScene[][] = [];
  let openFolder: string | null = null;
  for (const { folder, ...scene } of scenes) {
    const written = writtenBlocks(scene);
    if (written.length === 0) continue;
    const isOwnChapter = opensWithTitle(scene) || isOtherChapter(scene.title, folder.title);
    const chapter = chapters.at(-1);
    if (chapter && !isOwnChapter && folder.id === openFolder) {
      const isParted = isBreak(written[0]) || isBreak(writtenBlocks(chapter.at(-1)).at(-1));
      chapter.push({ title: "", content: docOf([...(isParted ? [] : [BREAK]), ...blocksOf(scene)]) });
      continue;
    }
    const isChapter = CHAPTER_FOLDER.test(folder.title);
    chapters.push([isChapter && !isOwnChapter ? { ...scene, title: folder.title } : scene]);
    openFolder = isChapter ? folder.id : null;
  }
  return chapters;
}

/** For a book in which each scene would begin a page. */
export function joinScenes(chapter: readonly ExportScene[]): ExportScene {
  return { title: chapter[0]?.title ?? "", content: docOf(chapter.flatMap(blocksOf)) };
}

const BREAK: SceneNode = { type: "sceneBreak" };
const CHAPTER_FOLDER = /^(?:cap[íi]tulo|cap\.|pr[óo]logo|ep[íi]logo)(?:\s|$)/i;

/** "Agradecimientos" among the scenes of the "Epílogo", but not "Capítulo 3, 2" in "Capítulo 3". */
function isOtherChapter(scene: string, folder: string): boolean {
  return isChapterLine(scene) && !scene.startsWith(folder);
}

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
