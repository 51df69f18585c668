import type { WordFile } from "./readWordFile";
import { childOf, settingOf, type XmlElement } from "./readXml";

/** What a paragraph is by the name of its style in Word. */
export type WordKind =
  | { readonly type: "chapterTitle"; readonly level: number }
  | { readonly type: "subtitle" | "epigraph" | "paragraph" }
  /** Its lines would pass for chapters. */
  | { readonly type: "tableOfContents" };

/** null for a style that is not known. */
export function kindOfStyle(id: string, name: string): WordKind | null {
  const known = name.toLowerCase();
  if (CHAPTER_STYLES.includes(known)) return { type: "chapterTitle", level: 1 };
  if (SUBTITLE_STYLES.includes(known)) return { type: "subtitle" };
  if (EPIGRAPH_STYLES.includes(known)) return { type: "epigraph" };
  if (known.startsWith("toc ")) return { type: "tableOfContents" };
  const level = /^heading(?: ([1-6]))?$/.exec(known) ?? /^Heading([1-6])?$/.exec(id);
  if (level) return { type: "chapterTitle", level: Number(level[1] ?? 1) };
  return ORDINARY_STYLES.includes(known) || id === "Body" ? { type: "paragraph" } : null;
}

/** What novelists call the styles of their own. */
const CHAPTER_STYLES = [
  "title",
  "título",
  "titulo",
  "capítulo",
  "capitulo",
  "título de capítulo",
  "titulo de capitulo",
  "chapter",
  "chapter title",
  "chapter heading",
];
const SUBTITLE_STYLES = ["subtitle", "subtítulo", "subtitulo"];
const EPIGRAPH_STYLES = ["epígrafe", "epigrafe", "epigraph"];
const ORDINARY_STYLES = ["normal", "body", "list paragraph"];

/** A style with all that it is based on. */
export function* stylesBelow(styles: WordFile["styles"], id: string): Iterable<XmlElement> {
  const seen = new Set<XmlElement>();
  for (let style = styles.get(id); style && !seen.has(style); style = styles.get(settingOf(style, "basedOn"))) {
    seen.add(style);
    yield style;
  }
}

/** undefined where the properties say nothing about it. */
export function isOn(properties: XmlElement | undefined, name: string): boolean | undefined {
  const setting = childOf(properties, name);
  return setting && !/^(?:0|false|off|none)$/.test(setting.attributes.val ?? "");
}
