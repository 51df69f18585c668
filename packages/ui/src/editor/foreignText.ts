import { linesOfText, partingLines, withRaisedSigns, withWholeLetters } from "@marlevo/core";
import { Extension } from "@tiptap/core";
import { DOMParser, Fragment, type Node, type ParseOptions, type ResolvedPos, Slice } from "@tiptap/pm/model";
import { Plugin } from "@tiptap/pm/state";

/** Text from web pages and other programs comes with its bold and italics, and in the paragraphs it had there. */
export const ForeignText = Extension.create({
  name: "foreignText",
  addProseMirrorPlugins() {
    const { schema, rules } = DOMParser.fromSchema(this.editor.schema);
    let plainText = "";
    return [
      new Plugin({
        props: {
          handleDOMEvents: {
            paste(_view, { clipboardData }) {
              plainText = clipboardData?.getData("text/plain") ?? "";
              return false;
            },
            drop() {
              plainText = "";
              return false;
            },
          },
          transformPasted: (slice, { state }) =>
            withOuterBlanks(slice, plainText, state.selection.$from.parentOffset > 0),
          clipboardParser: new ForeignTextParser(schema, rules),
          clipboardTextParser: (text, place) => new Slice(Fragment.from(paragraphsOf(text, place)), 0, 0),
          transformPastedHTML: (html) => withWholeLetters(html.replaceAll("&shy;", "")),
        },
      }),
    ];
  },
});

class ForeignTextParser extends DOMParser {
  override parseSlice(pasted: HTMLElement, options?: ParseOptions) {
    const isFromEditor = pasted.querySelector("[data-pm-slice]") !== null;
    if (isFromEditor) return super.parseSlice(pasted, options);
    tidy(pasted);
    const blocks = super.parse(pasted, options).children.flatMap(partAtGaps);
    return new Slice(Fragment.from(withPartingLines(blocks)), 0, 0);
  }
}

/** The first line of a paragraph is set in by itself. */
function paragraphsOf(text: string, place: ResolvedPos): readonly Node[] {
  const lines = linesOfText(text).map((line) => withWholeLetters(line).replace(/^\t+/, ""));
  const parting = partingLines(lines.map((line) => line.trim()));
  const { schema } = place.doc.type;
  return lines.flatMap((line, index) => {
    const keepBlank = parting.has(index);
    const isKept = line.trim() !== "" || keepBlank || index === 0 || index === lines.length - 1;
    return isKept ? schema.node("paragraph", { keepBlank }, line ? schema.text(line, place.marks()) : []) : [];
  });
}

/** The toolkit drops the blanks around a text from elsewhere, and its words would stick to those on the page. */
function withOuterBlanks({ content, openStart, openEnd }: Slice, plainText: string, isInLine: boolean): Slice {
  const [first, last] = [content.firstChild, content.lastChild];
  const isCutBefore = isInLine && first?.isTextblock && /^[ \u00a0]/.test(plainText) && !/^\s/.test(first.textContent);
  const withFirst = isCutBefore ? content.replaceChild(0, padded(first, "before")) : content;
  const isCutAfter = last?.isTextblock && /[ \u00a0]$/.test(plainText) && !/\s$/.test(last.textContent);
  const place = content.childCount - 1;
  const withBoth = isCutAfter ? withFirst.replaceChild(place, padded(withFirst.child(place), "after")) : withFirst;
  return new Slice(withBoth, openStart, openEnd);
}

function padded(block: Node, side: "before" | "after"): Node {
  const blank = Fragment.from(block.type.schema.text(" "));
  return block.copy(side === "before" ? blank.append(block.content) : block.content.append(blank));
}

/** Those that part scenes stay in the book, too. */
function withPartingLines(blocks: readonly Node[]): readonly Node[] {
  const parting = partingLines(
    blocks.map((block) => (block.type.name === "paragraph" ? block.textContent.trim() : null)),
  );
  return blocks.map((block, place) =>
    parting.has(place) ? block.type.create({ ...block.attrs, keepBlank: true }, block.content) : block,
  );
}

/** Many web pages part their paragraphs only by two breaks in a row. */
function partAtGaps(block: Node): readonly Node[] {
  if (block.type.name !== "paragraph") return [block];
  const parts: Node[][] = [[]];
  const isBreak = (node: Node | undefined) => node?.type.name === "hardBreak";
  for (const [i, node] of block.children.entries()) {
    const isGap = isBreak(node) && (isBreak(block.children[i - 1]) || isBreak(block.children[i + 1]));
    if (isGap) parts.push([]);
    else parts.at(-1)?.push(node);
  }
  const filled = parts.filter((part) => part.length > 0);
  return filled.length > 0 ? filled.map((part) => block.copy(Fragment.from(part))) : [block];
}

const NOT_IN_THE_TEXT =
  "del, .EOP, .MsoCommentReference, [style*='mso-element:comment-list'], [style*='note-list'] > hr, [style*='display:none'], [style*='display: none']";
const PAGE_ENDS = "br[style*='page-break'], [style*='note-list'] > br";
const EMPTY_LINES = "p + br, [id^='docs-internal-guid'] > br";
const RAISED = "sup, [style*='vertical-align:super'], [style*='vertical-align: super'], .sdfootnotesym, .sdendnotesym";
const CAPITALS = "[style*='text-transform:uppercase'], [style*='text-transform: uppercase']";
const BLOCKS = "p, div, li, td, th, h1, h2, h3, h4, h5, h6";
/** The toolkit takes these for words in a line, unless an empty block on each side tells it better. */
const MORE_BLOCKS = `td, th, caption, center, main, nav, search, dt, details, summary, legend, menu, dir,
  [style*='display']:not(${BLOCKS})`;

/** Where each program keeps its notes and comments. The way back from there to the text has another name. */
const NOTE_PLACE = /#(?:_?(?:ftnt?|edn|fn|cmnt)|(?:sd)?(?:foot|end)?note|cite_note.*)[-_:]?\d+(?:sym)?$/;
const NOTE_MARK = /^(?:\[\w+\]|\(?(?:\d+|[ivxlc]+|[*†]+)\)?)$/i;

function tidy(pasted: HTMLElement): void {
  // What was struck out while changes were tracked, comments, and hidden words.
  for (const element of pasted.querySelectorAll(NOT_IN_THE_TEXT)) element.remove();
  // The number of a note would stick to the word before it. The notes themselves follow the text.
  for (const link of pasted.querySelectorAll("a")) {
    if (NOTE_PLACE.test(link.href) && NOTE_MARK.test(link.textContent.trim())) link.remove();
  }
  // So would any other raised number, which may be the 2 of «m²».
  for (const raised of pasted.querySelectorAll(RAISED)) {
    const signs = withRaisedSigns(raised.textContent);
    if (signs !== raised.textContent) raised.textContent = signs;
  }
  // A word processor makes a list of lines that begin with a hyphen, and pads the hyphen with blanks.
  for (const bullet of pasted.querySelectorAll("[style*='mso-list:Ignore']")) {
    const sign = bullet.textContent.trim();
    const isFromSigns = /^[^\d–—-]$/.test(sign); // as «§» and «ü», which are others in their font
    bullet.textContent = `${isFromSigns ? "•" : sign} `;
  }
  // A large first letter lies in a table of its own, and the rest of its word begins the next paragraph.
  for (const letter of pasted.querySelectorAll("[style*='mso-element:dropcap']")) {
    const box = letter.closest("table") ?? letter;
    box.nextElementSibling?.prepend(letter.textContent.trim());
    if (box.nextElementSibling) box.remove();
  }
  // Below the look of capitals lie the letters that were typed.
  for (const capitals of pasted.querySelectorAll(CAPITALS)) {
    const texts = document.createTreeWalker(capitals, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) texts.currentNode.nodeValue = texts.currentNode.textContent?.toLocaleUpperCase("es") ?? "";
  }
  // Other programs draw the numbers of a list by themselves. In a novel they may be years.
  for (const list of pasted.querySelectorAll("ol")) {
    for (const [i, item] of list.querySelectorAll(":scope > li").entries()) {
      const line = item.querySelector(":scope > :is(p, div):first-child") ?? item;
      line.prepend(`${list.start + i}. `);
    }
  }
  // As in plain text above: the first line of a paragraph is set in by itself. The next ones are set in as those of a poem.
  for (const tab of pasted.querySelectorAll("[style*='mso-tab-count'], .Apple-tab-span")) {
    const isFirst = isBlank(tab.closest(BLOCKS), (before) => before.setEndBefore(tab));
    const isBelowBreak = tab.previousElementSibling?.matches("br") && !tab.previousSibling?.textContent?.trim();
    tab.replaceWith(isFirst ? "" : isBelowBreak ? "\u2003" : " ");
  }
  // Between two paragraphs a word processor ends a page in a run of its own. Within one, two paragraphs meet there.
  for (const end of pasted.querySelectorAll(PAGE_ENDS)) {
    const isInText = end.closest(BLOCKS)?.textContent.trim() !== "";
    if (isInText)
      end.replaceWith(document.createElement("center")); // as any of `MORE_BLOCKS` below
    else end.parentElement?.remove();
  }
  // The page's security policy keeps the engine from applying styles that stand in a text.
  for (const element of pasted.querySelectorAll<HTMLElement>("[style]")) {
    element.style.cssText = element.getAttribute("style") ?? "";
  }
  // Between two paragraphs a break is an empty one. The engine adds another behind all that was copied.
  for (const br of pasted.querySelectorAll(EMPTY_LINES)) {
    const before = br.previousSibling;
    if (before !== br.previousElementSibling && before?.textContent?.trim()) continue; // it ends a line of words
    br.replaceWith(...(br.nextElementSibling ? [document.createElement("p")] : []));
  }
  // An empty paragraph is held open by a break or a blank, and a last break shows no line.
  for (const block of pasted.querySelectorAll(BLOCKS)) {
    if (block.querySelector(BLOCKS)) continue;
    const lastBreak = [...block.querySelectorAll("br")].at(-1);
    if (block.textContent.trim() === "") {
      const isLine = lastBreak || block.textContent.includes("\u00a0");
      if (isLine && block.matches("div")) block.replaceWith(document.createElement("p"));
      else block.replaceChildren();
    } else if (lastBreak && isBlank(block, (after) => after.setStartAfter(lastBreak))) lastBreak.remove();
  }
  // Or the words of neighbours would run into one.
  for (const element of pasted.querySelectorAll<HTMLElement>(MORE_BLOCKS)) {
    if (/^(?:inline|contents)/.test(element.style.display)) continue;
    element.before(document.createElement("div"));
    element.after(document.createElement("div"));
    element.closest(BLOCKS)?.after(document.createElement("div"));
  }
}

/** Of the part of a block that is left after the cut. */
function isBlank(block: Element | null, cut: (part: Range) => void): boolean {
  if (!block) return false;
  const part = block.ownerDocument.createRange();
  part.selectNodeContents(block);
  cut(part);
  return part.toString().trim() === "";
}
