import mammoth from "mammoth";
import { type DefaultTreeAdapterTypes as Html, parseFragment } from "parse5";
import { withRaisedSigns } from "../text/raisedSigns";
import { classifyParagraph } from "./classifyParagraph";
import type { ImportBlock, ImportInline, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { mergeInlines } from "./importInlines";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { manuscriptFrom } from "./manuscriptFrom";
import { isReturnedCopy, withOwnStyles } from "./returnedCopy";
import { textOfWordFile } from "./textOfWordFile";

/** The author's Word styles decide what each paragraph is. */
export async function parseDocx(bytes: Uint8Array, options: ImportOptions = {}): Promise<ParsedManuscript> {
  const warnings = new Warnings();
  const paragraph = (runs: readonly ImportInline[]): ImportBlock =>
    classifyParagraph(runs, options, warnings) ?? { type: "blankLine" };

  function blocksOf(nodes: readonly Html.ChildNode[]): readonly ImportBlock[] {
    return nodes.filter(isElement).flatMap((element): ImportBlock | readonly ImportBlock[] => {
      const { tagName, childNodes } = element;
      const level = Number(/^h([1-6])$/.exec(tagName)?.[1]);
      if (level || tagName === "p") {
        const text = mergeInlines(inlinesOf(childNodes));
        const style = attributeOf(element, "class");
        const isStyled = level || style === "subtitle" || style === "epigraph";
        if (!isStyled || options.styles === "none") return paragraph(text);
        if (text.every((run) => run.text.trim() === "")) return [];
        return level ? { type: "chapterTitle", text, level } : { type: style as "subtitle" | "epigraph", text };
      }
      if (tagName === "ol") {
        const notes = childNodes.filter((item) => isElement(item) && NOTE.test(attributeOf(item, "id")));
        warnings.add("footnotes", notes.length);
        if (notes.length > 0) return [];
      }
      if (tagName === "dl") {
        warnings.add("comments", childNodes.filter((item) => isElement(item) && item.tagName === "dt").length);
        return [];
      }
      if (tagName === "table") warnings.add("tables");
      if (tagName === "img") warnings.add("images");
      return blocksOf(childNodes);
    });
  }

  function inlinesOf(
    nodes: readonly Html.ChildNode[],
    marks: Omit<ImportInline, "text"> = {},
  ): readonly ImportInline[] {
    return nodes.flatMap((node): ImportInline | readonly ImportInline[] => {
      if ("value" in node) return { ...marks, text: node.value };
      if (!isElement(node) || NOTE_REFERENCE.test(attributeOf(node, "id"))) return [];
      if (node.tagName === "br") return { text: "\n" };
      if (node.tagName === "img") warnings.add("images");
      const mark = MARKS.get(node.tagName);
      const runs = inlinesOf(node.childNodes, mark ? { ...marks, [mark]: true } : marks);
      if (node.tagName === "sup") return runs.map((run) => ({ ...run, text: withRaisedSigns(run.text) }));
      if (attributeOf(node, "class") !== "capitals") return runs;
      return runs.map((run) => ({ ...run, text: run.text.toLocaleUpperCase("es") }));
    });
  }

  const { value, messages } = await toHtml(bytes, options);
  warnings.add("unrecognizedStyles", messages.filter(({ message }) => UNKNOWN_STYLE.test(message)).length);
  return manuscriptFrom("docx", blocksOf(parseFragment(value).childNodes), options, warnings);
}

async function toHtml(bytes: Uint8Array, { styles }: ImportOptions) {
  try {
    return await mammoth.convertToHtml(
      { buffer: textOfWordFile(bytes) as Buffer },
      {
        styleMap: STYLE_MAP,
        includeEmbeddedStyleMap: false,
        ignoreEmptyParagraphs: false,
        ...(styles !== "none" && isReturnedCopy(bytes) && { transformDocument: withOwnStyles }),
        convertImage: mammoth.images.imgElement(async () => ({ src: "imagen" })),
      },
    );
  } catch (error) {
    if (error instanceof ImportError) throw error;
    throw new ImportError("corrupt", "No se pudo leer el .docx (dañado, protegido o no es de Word).");
  }
}

/** What novelists call the styles of their own. Word's headings are known already. */
const CHAPTER_STYLE_NAMES = [
  "Title",
  "Título",
  "Titulo",
  "Capítulo",
  "Capitulo",
  "Título de capítulo",
  "Titulo de capitulo",
  "Chapter",
  "Chapter Title",
  "Chapter Heading",
];
const SUBTITLE_STYLE_NAMES = ["Subtitle", "Subtítulo", "Subtitulo"];
const EPIGRAPH_STYLE_NAMES = ["Epígrafe", "Epigrafe", "Epigraph"];

const STYLE_MAP = [
  ...CHAPTER_STYLE_NAMES.map((name) => `p[style-name='${name}'] => h1:fresh`),
  "u => u",
  "all-caps => span.capitals", // the letters below are small ones
  "p[style-name^='toc '] => !", // the table of contents, whose lines would pass for chapters
  ...SUBTITLE_STYLE_NAMES.map((name) => `p[style-name='${name}'] => p.subtitle:fresh`),
  ...EPIGRAPH_STYLE_NAMES.map((name) => `p[style-name='${name}'] => p.epigraph:fresh`),
  "p[style-name='List Paragraph'] => p:fresh",
  "comment-reference => sup", // or nobody would hear that there are comments
];

const UNKNOWN_STYLE = /unrecognised paragraph style/i;
const NOTE = /^(?:foot|end)note-/;
const NOTE_REFERENCE = /^(?:footnote|endnote|comment)-ref/;

const MARKS: ReadonlyMap<string, "bold" | "italic" | "underline"> = new Map([
  ["strong", "bold"],
  ["b", "bold"],
  ["em", "italic"],
  ["i", "italic"],
  ["u", "underline"],
  ["ins", "underline"],
]);

function isElement(node: Html.ChildNode): node is Html.Element {
  return "tagName" in node;
}

function attributeOf({ attrs }: Html.Element, name: string): string {
  return attrs.find((attribute) => attribute.name === name)?.value ?? "";
}
