import type { ImportInline } from "./importBlock";
import { childOf, settingOf, type XmlElement } from "./readXml";
import type { WordKind } from "./wordStyles";

interface WordParagraph {
  readonly kind: WordKind;
  readonly runs: readonly ImportInline[];
}

/**
 * A paragraph of a copy that went out from here and comes back. There subtitles are headings of the second level and epigraphs have
 * no style.
 */
export function withOwnKind(paragraph: WordParagraph, properties: XmlElement | undefined): WordParagraph {
  const { kind, runs } = paragraph;
  if (kind.type === "chapterTitle") {
    return kind.level === 2 ? { kind: { type: "subtitle" }, runs } : { kind, runs: without("bold", runs) };
  }
  const { start, left } = childOf(properties, "ind")?.attributes ?? {};
  const isEpigraph = /^(?:right|end)$/.test(settingOf(properties, "jc")) && (start ?? left) === "3000";
  return isEpigraph ? { kind: { type: "epigraph" }, runs: without("italic", runs) } : paragraph;
}

/** What all of its words have belongs to its kind, and is no emphasis. */
function without(mark: "bold" | "italic", runs: readonly ImportInline[]): readonly ImportInline[] {
  return runs.every((run) => run[mark]) ? runs.map(({ [mark]: _, ...run }) => run) : runs;
}
