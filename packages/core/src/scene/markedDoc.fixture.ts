import type { SceneContent, SceneNode } from "./sceneContent";

/** For tests: one paragraph in which *a* is bold, /a/ is in italics, and | is a note's marker. */
export function markedDoc(text: string): SceneContent {
  const inline = [...text.matchAll(/\*(.+?)\*|\/(.+?)\/|\||[^*/|]+/g)].map(([all, bold, italic]): SceneNode => {
    if (all === "|") return { type: "noteMarker", attrs: { noteId: "n" } };
    const marks = [...(bold ? [{ type: "bold" }] : []), ...(italic ? [{ type: "italic" }] : [])];
    return { type: "text", text: bold ?? italic ?? all, ...(marks.length > 0 && { marks }) };
  });
  return { type: "doc", content: [{ type: "paragraph", content: inline }] };
}

export function showMarks(content: SceneContent): string {
  const signs: Record<string, string> = { bold: "*", italic: "/" };
  return (content.content[0]?.content ?? [])
    .map(({ text, marks = [] }) =>
      marks.reduceRight((shown, mark) => `${signs[mark.type]}${shown}${signs[mark.type]}`, text ?? "|"),
    )
    .join("");
}
