import { Lexer, type MarkedToken, type Token, Tokenizer, type Tokens } from "marked";
import { type DefaultTreeAdapterTypes as Html, parseFragment } from "parse5";
import { classifyParagraph } from "./classifyParagraph";
import { decodeText } from "./decodeText";
import type { ImportBlock, ImportInline, ParsedManuscript } from "./importBlock";
import { mergeInlines, PAGE_END, partsAtPageEnds, trimInlines } from "./importInlines";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { lineBlocks, looksHardWrapped, withPlainLineEnds } from "./lineBlocks";
import { manuscriptFrom } from "./manuscriptFrom";
import { stripFrontMatter } from "./stripFrontMatter";
import { withWholeWords } from "./wholeWords";

export function parseMarkdown(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const warnings = new Warnings();
  const text = stripFrontMatter(withPlainLineEnds(decodeText(bytes, warnings)), warnings);
  // Otherwise a line end is the author's own, as in a poem or a dialogue.
  const isCut = looksHardWrapped(lineBlocks(text));
  const lineEnd = isCut ? " " : "\n";
  const paragraph = (runs: readonly ImportInline[]) =>
    partsAtPageEnds(mergeInlines(runs)).flatMap((part) => classifyParagraph(part, options, warnings) ?? []);

  function blocksOf(tokens: readonly Token[]): readonly ImportBlock[] {
    return (tokens as readonly MarkedToken[]).flatMap((token): ImportBlock | readonly ImportBlock[] => {
      switch (token.type) {
        case "heading": {
          const runs = inlinesOf(token.tokens);
          if (options.styles === "none") return paragraph(runs);
          const [title = [], ...others] = partsAtPageEnds(runs).map(trimInlines);
          const text = others.flatMap(paragraph);
          return title.length > 0 ? [{ type: "chapterTitle", text: title, level: token.depth }, ...text] : text;
        }
        case "paragraph":
          return paragraph(inlinesOf(token.tokens));
        case "text": // of an item in a list without blank lines
          return paragraph(inlinesOf(token.tokens ?? [token]));
        case "hr":
          return { type: "sceneBreak" };
        case "blockquote":
          return blocksOf(token.tokens);
        case "list":
          return token.items.flatMap((item) => blocksOf(withMarker(item)));
        case "table":
          warnings.add("tables");
          return [token.header, ...token.rows].flat().flatMap((cell) => paragraph(inlinesOf(cell.tokens)));
        case "code":
          // Paragraphs whose first line is set in look like code to Markdown.
          if (token.codeBlockStyle === "indented") return blocksOf(lex(token.text.replace(/^[ \t]+/gm, "")));
          return paragraph([{ text: token.text }]);
        case "html":
          countLeftOut(token.text);
          return /^\s*<hr\b[^>]*>\s*$/i.test(token.text)
            ? { type: "sceneBreak" }
            : paragraph([{ text: textOfHtml(token.text) }]);
        default:
          return [];
      }
    });
  }

  function inlinesOf(tokens: readonly Token[], marks: Marks = {}): readonly ImportInline[] {
    let current = marks;
    return (tokens as readonly MarkedToken[]).flatMap((token): ImportInline | readonly ImportInline[] => {
      switch (token.type) {
        case "strong":
          return inlinesOf(token.tokens, { ...current, bold: true });
        case "em":
          return inlinesOf(token.tokens, { ...current, italic: true });
        case "del":
        case "link":
          return inlinesOf(token.tokens, current);
        case "br":
          return { text: "\n" };
        case "image":
          warnings.add("images");
          return [];
        case "html": {
          const tag = token.text.trim().toLowerCase();
          if (tag === "<u>") current = { ...marks, underline: true };
          if (tag === "</u>") current = marks;
          countLeftOut(tag);
          return { ...current, text: textOfHtml(token.text) };
        }
        case "text":
          if (token.tokens) return inlinesOf(token.tokens, current);
          return { ...current, text: withDashes(withSigns(token.text)).replaceAll("\n", lineEnd) };
        case "escape":
        case "codespan":
          return { ...current, text: token.text };
        default:
          return { ...current, text: token.raw };
      }
    });
  }

  function countLeftOut(html: string): void {
    warnings.add("comments", html.split("<!--").length - 1);
    warnings.add("images", html.split(/<img\b/i).length - 1);
  }

  return manuscriptFrom("md", blocksOf(lex(withWholeWords(text, isCut))), options, warnings);
}

type Marks = Omit<ImportInline, "text">;

function lex(text: string): readonly Token[] {
  return new Lexer({ gfm: true, tokenizer: new NovelTokenizer() }).lex(text);
}

class NovelTokenizer extends Tokenizer {
  /** To Markdown what is never closed goes on to the end of the book. */
  override html(text: string): Tokens.HTML | undefined {
    return UNCLOSED.test(text) ? undefined : super.html(text);
  }

  /** A row of a thousand such signs is an ornament. Read as quotes that lie in each other it takes minutes. */
  override blockquote(text: string): Tokens.Blockquote | undefined {
    return QUOTE_SIGNS.test(text) ? undefined : super.blockquote(text);
  }

  /** The code of a page is one piece with its tags, as it is between paragraphs. */
  override tag(text: string): Tokens.Tag | undefined {
    const [code] = CODE_HERE.exec(text) ?? [];
    if (!code) return super.tag(text);
    const { inLink, inRawBlock } = this.lexer.state;
    return { type: "html", raw: code, text: code, block: false, inLink, inRawBlock };
  }

  /** «[Ana]: Sí» is a line of a dialogue. To Markdown it says where links lead, and is not shown. */
  override def(text: string): Tokens.Def | undefined {
    const found = super.def(text);
    return found && ADDRESS.test(found.href) ? found : undefined;
  }

  /** Nor does «[Ana](riendo)» lead anywhere. */
  override link(text: string): Tokens.Link | Tokens.Image | undefined {
    const found = super.link(text);
    return found?.type === "link" && found.href && !ADDRESS.test(found.href) ? undefined : found;
  }

  /** Markdown shows no cells beyond those of the first row, so here that one gets as many as the longest. */
  override table(text: string): Tokens.Table | undefined {
    const found = super.table(text);
    const [first = "", line = "", ...rows] = found?.raw.split("\n") ?? [];
    const missing = Math.max(0, ...rows.map(cellsIn)) - cellsIn(first);
    if (!found || missing <= 0) return found;
    const widened = (row: string, cell: string) => `${row.replace(/\|?\s*$/, "")}${`|${cell}`.repeat(missing)}|`;
    const whole = super.table([widened(first, " "), widened(line, "-"), ...rows].join("\n"));
    return whole && { ...whole, raw: found.raw };
  }
}

const QUOTE_SIGNS = /^(?: {0,3}>){50}/;
const ADDRESS = /[/#]|\w[:.]\w/;

function cellsIn(row: string): number {
  return row.replace(/^\s*\||(?<!\\)\|\s*$/g, "").split(/(?<!\\)\|/).length;
}

/** In a novel the dash of an item is a dialogue and its number may be a year, so they stay in front of the text. */
function withMarker({ raw, task, tokens }: Tokens.ListItem): readonly Token[] {
  const [first, ...rest] = tokens;
  if (task) return first?.type === "checkbox" ? withTick(first, rest) : tokens;
  const marker = /^\s*(\S+)/.exec(raw)?.[1] ?? "";
  const text = `${/^[*+]$/.test(marker) ? "•" : marker} `;
  if (!first) return [{ type: "text", raw, text: marker }]; // a chapter's number, alone on its line
  if (first.type !== "text" && first.type !== "paragraph") return [first, ...rest];
  return [{ ...first, tokens: [{ type: "escape", raw: text, text }, ...(first.tokens ?? [first])] }, ...rest];
}

/** What is to be done keeps its "[x]", which says whether it is. */
function withTick(tick: Token, [text, ...rest]: readonly Token[]): readonly Token[] {
  return text ? [{ ...text, tokens: [tick, ...(("tokens" in text && text.tokens) || [text])] }, ...rest] : [tick];
}

/** Converters write a dash as three hyphens, and half a dash as two. */
function withDashes(text: string): string {
  return text.replace(/(?<!-)--(-?)(?!-)/g, (_, third) => (third ? "—" : "–"));
}

/** Letters and dashes written by their names, as in «&mdash;Hola». */
function withSigns(text: string): string {
  return text.replace(/&\w+;/g, (name) => {
    const [sign] = parseFragment(name).childNodes as readonly Html.TextNode[];
    return sign?.value ?? name;
  });
}

/** What is written between the tags of a page's own code. */
function textOfHtml(html: string): string {
  return html
    .replace(CODE, "")
    .replace(/<!--.*?(?:-->|$)/gs, "")
    .replace(/<br\s*\/?>/gi, "\n")
    .replace(INLINE_TAG, "")
    .replace(BLOCK_TAG, PAGE_END);
}

const CODE = /<(script|style)\b[^<>]*>.*?<\/\1\s*>/gis;
const CODE_HERE = new RegExp(`^${CODE.source}`, "is");
const UNCLOSED = /^ {0,3}<(?:!--(?!.*?-->)|(script|style|pre|textarea)\b(?!.*?<\/\1\s*>))/is;

/** Only these tags: «<buscar un nombre>» is the author's own note. */
const INLINE_TAG =
  /<\/?(?:a|abbr|b|big|cite|code|del|em|font|i|img|ins|mark|q|s|small|span|strike|strong|su[bp]|u)\b[^<>]*>/gi;
const BLOCK_TAG =
  /<\/?(?:article|blockquote|body|caption|center|col|colgroup|div|figcaption|figure|footer|h[1-6]|head|header|hr|html|li|main|ol|p|pre|section|table|tbody|t[dhr]|tfoot|thead|ul)\b[^<>]*>/gi;
