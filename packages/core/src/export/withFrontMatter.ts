import { nodesIn } from "../scene/nodeText";
import { printedScene } from "../scene/printedScene";
import { isChapterLine, isFrontMatterName, isHeadline, lineOf } from "../scene/titles";
import type { ExportScene } from "./readingScene";

/**
 * What stands before the first title of a divided manuscript keeps the name of its file ("Novela, versión 3"), which nobody
 * wrote for a reader: in the book it is called by its first line.
 */
export function withFrontMatter<Scene extends ExportScene>(scenes: readonly Scene[]): readonly Scene[] {
  const [first, ...chapters] = scenes.filter(({ content }) => content !== null);
  if (!first || chapters.length === 0 || isChapterLine(first.title) || isFrontMatterName(first.title)) return scenes;
  const line = lineOf(openingOf(first));
  const isFrontMatter = isHeadline(line) && !opensWithTitle(first) && chapters.every(opensWithTitle);
  return isFrontMatter ? scenes.map((scene) => (scene === first ? { ...scene, title: line } : scene)) : scenes;
}

export function opensWithTitle(scene: ExportScene): boolean {
  const opening = openingOf(scene);
  if (!opening) return false;
  const [printed] = nodesIn(printedScene({ type: "doc", content: [opening] }, scene.title));
  return printed?.type === "chapterTitle";
}

function openingOf({ content }: ExportScene) {
  return content ? nodesIn(content).find((block) => lineOf(block) !== "") : undefined;
}
