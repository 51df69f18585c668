import { strFromU8, unzipSync } from "fflate";
import { READING_COPY } from "../export/readingCopy";

/** Whether the file went out from here and comes back, maybe from an editor: Word keeps what stands in its properties. */
export function isReturnedCopy(bytes: Uint8Array): boolean {
  const [properties] = Object.values(unzipSync(bytes, { filter: ({ name }) => name === "docProps/core.xml" }));
  return properties !== undefined && strFromU8(properties).includes(READING_COPY);
}

/** A paragraph or a run, as far as its look tells what it was. */
interface WordElement {
  readonly type: string;
  readonly children?: readonly WordElement[];
  readonly styleName?: string | null;
  readonly alignment?: string | null;
  readonly indent?: { readonly start?: string | null };
  readonly isBold?: boolean;
  readonly isItalic?: boolean;
}

/** The copy has subtitles as headings of the second level and epigraphs without a style. Here both are known by their own names. */
export function withOwnStyles(document: WordElement): WordElement {
  return { ...document, children: document.children?.map(withOwnStyle) ?? [] };
}

function withOwnStyle(paragraph: WordElement): WordElement {
  const { styleName, alignment, indent } = paragraph;
  if (/^heading 2$/i.test(styleName ?? "")) return { ...paragraph, styleName: "Subtitle" };
  if (/^(?:heading 1|title)$/i.test(styleName ?? "")) return without("isBold", paragraph);
  const isEpigraph = /^(?:right|end)$/.test(alignment ?? "") && indent?.start === "3000";
  return isEpigraph ? { ...without("isItalic", paragraph), styleName: "Epigraph" } : paragraph;
}

/** What all of its words have belongs to its kind, and is no emphasis. */
function without(mark: "isBold" | "isItalic", paragraph: WordElement): WordElement {
  const { children = [] } = paragraph;
  const isWhole = children.every((run) => run.type !== "run" || run[mark]);
  return isWhole ? { ...paragraph, children: children.map((run) => ({ ...run, [mark]: false })) } : paragraph;
}
