import type { BinderNode } from "../binder/binderNode";
import { titleOfFile } from "../import/importedScenes";
import { nodesIn } from "../scene/nodeText";
import { printedScene } from "../scene/printedScene";
import { isChapterLine, isFrontMatterName, isHeadline, lineOf } from "../scene/titles";
import type { ExportScene } from "./readingScene";

/** A scene that is called like its file is called by its first line in the book. */
export function withFrontMatter<Scene extends ExportScene & ImportedNode>(scenes: readonly Scene[]): readonly Scene[] {
  const front = sceneWithFileName(scenes.filter(openingOf), opensWithTitle);
  const line = lineOf(front && openingOf(front));
  return isHeadline(line) ? scenes.map((scene) => (scene === front ? { ...scene, title: line } : scene)) : scenes;
}

type ImportedNode = Pick<BinderNode, "title" | "source">;

/**
 * What stands before the first title of a divided manuscript. It keeps the name of its file ("Novela, versión 3"), which nobody
 * wrote for a reader.
 */
export function sceneWithFileName<Scene extends ImportedNode>(
  [first, next]: readonly Scene[],
  isTitled: (scene: Scene) => boolean,
): Scene | undefined {
  if (!first?.source || !next || isTitled(first) || !isTitled(next)) return undefined;
  const { title, source } = first;
  const isOfFile = title === titleOfFile({ name: source.path }) && (next.source?.path ?? source.path) === source.path;
  return isOfFile && !isChapterLine(title) && !isFrontMatterName(title) ? first : undefined;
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
