import type { SceneContent, SceneNode } from "./sceneContent";

/** For tests: one block a line. "# " starts a title, "## " a subtitle; any other line is a paragraph. */
export function docFrom(...lines: readonly string[]): SceneContent {
  return { type: "doc", content: lines.map(blockFrom) };
}

function blockFrom(line: string): SceneNode {
  const [, hashes = "", text = ""] = /^(#{0,2}) ?(.*)$/s.exec(line) ?? [];
  const type = ["paragraph", "chapterTitle", "subtitle"][hashes.length] ?? "paragraph";
  return text === "" ? { type } : { type, content: [{ type: "text", text }] };
}
