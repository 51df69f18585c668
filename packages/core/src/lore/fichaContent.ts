import { EMPTY_DOCUMENT, type SceneContent, type SceneNode } from "../scene/sceneContent";
import { bibleTemplate } from "./bibleTemplates";

/** The text of a new ficha: each field is a subtitle with its value below, a paragraph a line. From then on it is text like any other. */
export function fichaContent(
  templateId: string,
  customFields: readonly string[] = [],
  values: Readonly<Record<string, string>> = {},
): SceneContent {
  const fields = bibleTemplate(templateId)?.fields ?? customFields;
  if (fields.length === 0) return EMPTY_DOCUMENT;
  const texts = new Map(Object.entries(values));
  return {
    type: "doc",
    content: fields.flatMap((field) => [block("subtitle", field), ...paragraphs(texts.get(field) ?? "")]),
  };
}

function paragraphs(text: string): readonly SceneNode[] {
  const lines = text.split("\n").filter((line) => line.trim() !== "");
  return lines.length > 0 ? lines.map((line) => block("paragraph", line)) : EMPTY_DOCUMENT.content;
}

function block(type: string, text: string): SceneNode {
  return { type, content: [{ type: "text", text }] };
}
