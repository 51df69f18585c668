import type { BinderNode } from "../binder/binderNode";
import { NEW_SCENE_TITLE } from "../binder/createNode";
import { isChapterLine, isFrontMatterName } from "../scene/titles";

export interface SceneInFolder {
  readonly title: string;
  readonly folder: Pick<BinderNode, "id" | "title">;
}

/**
 * What a reader would call the chapter that begins with each written scene; null for one that goes on with the chapter before.
 * Whoever keeps a chapter as a folder of scenes names them for the work alone. Elsewhere a name is a chapter's, unless the author
 * never gave it or it only counts on from the one before.
 */
export function nameChapters<Scene extends SceneInFolder>(
  scenes: readonly Scene[],
  isTitled: (scene: Scene) => boolean,
): readonly (string | null)[] {
  const firstOfText = scenes.findIndex(({ title }) => !isFrontMatterName(title));
  let opening: Scene | null = null;
  return scenes.map((scene, index) => {
    const { title, folder } = scene;
    if (index < firstOfText) return title; // whatever folder the author keeps it in
    const isChapter = CHAPTER_FOLDER.test(folder.title);
    const isOwnChapter = isTitled(scene) || (isChapter && isOtherChapter(title, folder.title));
    const goesOn = isChapter || goesOnFrom(opening?.title ?? "", title);
    if (!isOwnChapter && goesOn && folder.id === opening?.folder.id) return null;
    opening = scene;
    return isChapter && !isOwnChapter ? folder.title : title;
  });
}

const CHAPTER_FOLDER = /^(?:cap[íi]tulo|cap\.|pr[óo]logo|ep[íi]logo)(?:\s|$)/i;

/** "Agradecimientos" among the scenes of the "Epílogo", but not "Capítulo 3, 2" in "Capítulo 3". */
function isOtherChapter(scene: string, folder: string): boolean {
  return isChapterLine(scene) && !scene.startsWith(folder);
}

/** Nothing does from a dedication or an epigraph, which has a page to itself. */
function goesOnFrom(chapter: string, scene: string): boolean {
  return !isFrontMatterName(chapter) && (scene === NEW_SCENE_TITLE || countsOnFrom(chapter, scene));
}

/** "Invierno, 2" behind "Invierno" or "Invierno, 1", but not "Carta 2" behind "Carta" or "Londres, 1891" behind "Londres, 1890". */
function countsOnFrom(chapter: string, scene: string): boolean {
  const name = chapter.replace(/, 1$/, "");
  return scene.startsWith(name) && /^, \d{1,2}$/.test(scene.slice(name.length));
}
