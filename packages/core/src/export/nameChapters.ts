import type { BinderNode } from "../binder/binderNode";
import { isChapterLine, isFrontMatterName, isNumberLine } from "../scene/titles";

export interface SceneInFolder {
  readonly title: string;
  readonly folder: Pick<BinderNode, "id" | "title">;
}

/**
 * What a reader would call the chapter that begins with each written scene; null for one that goes on with the chapter before.
 * Whoever keeps a chapter as a folder of scenes names them for the work alone, and so does whoever writes its title in the
 * first of them.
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
    const isChapter = CHAPTER_FOLDER.test(folder.title);
    const hasTitle = isTitled(scene);
    const isOwnChapter = hasTitle || isOtherChapter(title, folder.title) || (!isChapter && isNamedForReaders(title));
    if (!isOwnChapter && folder.id === openFolder) return null;
    const isAlone = PART.test(title) || isFrontMatterName(title);
    openFolder = isChapter || (hasTitle && !isAlone) ? folder.id : null;
    return isChapter && !isOwnChapter ? folder.title : title;
  });
}

const CHAPTER_FOLDER = /^(?:cap[íi]tulo|cap\.|pr[óo]logo|ep[íi]logo)(?:\s|$)/i;

/** Chapters follow its title page. */
const PART = /^(?:parte|libro|\S+ parte)(?:\s|[.:]|$)/i;

/** "Agradecimientos" among the scenes of the "Epílogo", but not "Capítulo 3, 2" in "Capítulo 3". */
function isOtherChapter(scene: string, folder: string): boolean {
  return isChapterLine(scene) && !scene.startsWith(folder);
}

/** "XII" or "Créditos", though in the folder of a chapter the one counts its scenes and the other may lead into it. */
function isNamedForReaders(scene: string): boolean {
  return isNumberLine(scene) || isFrontMatterName(scene);
}
