import type { BinderNode } from "../binder/binderNode";
import { isChapterLine, isFrontMatterName } from "../scene/titles";

export interface SceneInFolder {
  readonly title: string;
  readonly folder: Pick<BinderNode, "id" | "title">;
}

/**
 * What a reader would call the chapter that begins with each written scene; null for one that goes on with the chapter before.
 * Whoever keeps a chapter as a folder of scenes names them for the work alone.
 */
export function nameChapters<Scene extends SceneInFolder>(
  scenes: readonly Scene[],
  isTitled: (scene: Scene) => boolean,
): readonly (string | null)[] {
  const firstOfText = scenes.findIndex(({ title }) => !isFrontMatterName(title));
  let openFolder: string | null = null;
  return scenes.map((scene, index) => {
    const { title, folder } = scene;
    if (index < firstOfText) return title; // whatever folder the author keeps it in
    const isOwnChapter = isTitled(scene) || isOtherChapter(title, folder.title);
    if (!isOwnChapter && folder.id === openFolder) return null;
    const isChapter = CHAPTER_FOLDER.test(folder.title);
    openFolder = isChapter ? folder.id : null;
    return isChapter && !isOwnChapter ? folder.title : title;
  });
}

const CHAPTER_FOLDER = /^(?:cap[íi]tulo|cap\.|pr[óo]logo|ep[íi]logo)(?:\s|$)/i;

/** "Agradecimientos" among the scenes of the "Epílogo", but not "Capítulo 3, 2" in "Capítulo 3". */
function isOtherChapter(scene: string, folder: string): boolean {
  return isChapterLine(scene) && !scene.startsWith(folder);
}
