import { remembered } from "@marlevo/core";
import { type Editor, Extension, type KeyboardShortcutCommand, Node } from "@tiptap/core";
import type { Node as DocNode, NodeType } from "@tiptap/pm/model";

/** The kinds of text block, in the order in which the author is offered them. */
export const STYLES = ["paragraph", "chapterTitle", "subtitle", "epigraph"] as const;
export type BlockStyle = (typeof STYLES)[number];

export const STYLED_BLOCKS: readonly string[] = STYLES.filter((style) => style !== "paragraph");

/** Pasted over as a whole, such a block keeps its kind. */
const TEXT_BLOCK = { group: "block", content: "inline*", defining: true };

/** Each one opens a chapter of the book. */
export const ChapterTitle = Node.create({
  ...TEXT_BLOCK,
  name: "chapterTitle",
  parseHTML: () => [{ tag: "h1" }],
  renderHTML: ({ HTMLAttributes }) => ["h1", { class: "mlv-manuscript__title", ...HTMLAttributes }, 0],
  addKeyboardShortcuts: () => ({ "Mod-Alt-1": styleKey("chapterTitle") }),
});

export const Subtitle = Node.create({
  ...TEXT_BLOCK,
  name: "subtitle",
  parseHTML: () => [{ tag: "h2" }],
  renderHTML: ({ HTMLAttributes }) => ["h2", { class: "mlv-manuscript__subtitle", ...HTMLAttributes }, 0],
  addKeyboardShortcuts: () => ({ "Mod-Alt-2": styleKey("subtitle") }),
});

export const Epigraph = Node.create({
  ...TEXT_BLOCK,
  name: "epigraph",
  parseHTML: () => [{ tag: 'p[data-style="epigraph"]', priority: 60 }],
  renderHTML: ({ HTMLAttributes }) => [
    "p",
    { class: "mlv-manuscript__epigraph", "data-style": "epigraph", ...HTMLAttributes },
    0,
  ],
  addKeyboardShortcuts: () => ({ "Mod-Alt-3": styleKey("epigraph") }),
});

/** What the layout of the book has set on a block. Writing neither shows nor changes it. */
export const LayoutStyleAttribute = Extension.create({
  name: "layoutStyleAttribute",
  addGlobalAttributes: () => [
    {
      types: [...STYLES],
      attributes: {
        /** The blank line stays in the book. */
        keepBlank: {
          default: false,
          keepOnSplit: false,
          parseHTML: (element) => element.getAttribute("data-keep-blank") === "true",
          renderHTML: ({ keepBlank }) => (keepBlank === true ? { "data-keep-blank": "true" } : {}),
        },
        layoutStyle: {
          default: null,
          parseHTML: (element) => element.getAttribute("data-layout-style"),
          renderHTML: ({ layoutStyle }) =>
            typeof layoutStyle === "string" ? { "data-layout-style": layoutStyle } : {},
        },
      },
    },
  ],
});

/** The style at the caret, or the one that all selected blocks share. */
export function currentStyle({ state: { doc, selection } }: Editor): BlockStyle {
  const blocks = doc.children.slice(selection.$from.index(0), selection.$to.indexAfter(0));
  const [first] = blocks;
  const style = STYLES.find((name) => name === first?.type.name);
  return style && blocks.every((block) => block.type.name === style) ? style : "paragraph";
}

/** How many titles the text holds, and whether it begins with one. */
export function titleStats({ state }: Editor): { readonly titles: number; readonly startsWithTitle: boolean } {
  return statsOfDoc(state.doc);
}

/** Gives the selected blocks a style. */
export function setStyle(editor: Editor, style: BlockStyle): void {
  const type = editor.schema.nodes[style];
  changeBlocks(editor, (_block, isSelected) => (isSelected ? type : undefined));
  editor.commands.scrollIntoView(); // a title is higher than a paragraph
}

/** Titles, subtitles and epigraphs become paragraphs again: those selected, or all of the scene when nothing is selected. */
export function clearStyles(editor: Editor): number {
  const { paragraph } = editor.schema.nodes;
  const { empty } = editor.state.selection;
  return changeBlocks(editor, (block, isSelected) =>
    STYLED_BLOCKS.includes(block.type.name) && (empty || isSelected) ? paragraph : undefined,
  );
}

/** Gives styles to paragraphs by their place in the text. What has a style already keeps it. */
export function setBlockStyles(
  editor: Editor,
  entries: readonly { readonly index: number; readonly style: string }[],
): number {
  const styles = new Map(entries.map(({ index, style }) => [index, style]));
  return changeBlocks(editor, (block, _isSelected, index) => {
    const type = editor.schema.nodes[styles.get(index) ?? ""];
    return block.type.name === "paragraph" && type?.isTextblock ? type : undefined;
  });
}

/** One step for undo. Text and formatting stay; what the layout had set on the block goes, and a blank line before a title. */
function changeBlocks(
  { state, view }: Editor,
  typeFor: (block: DocNode, isSelected: boolean, index: number) => NodeType | undefined,
): number {
  const { tr, selection } = state;
  state.doc.forEach((block, start, index) => {
    if (!block.isTextblock) return;
    const isSelected = start < selection.to && start + block.nodeSize > selection.from;
    const type = typeFor(block, isSelected, index);
    if (!type || type === block.type) return;
    tr.setNodeMarkup(start, type);
    const before = tr.doc.resolve(start).nodeBefore;
    // The chapter before would end in it, maybe on a page of its own.
    if (type.name === "chapterTitle" && before?.attrs.keepBlank) {
      tr.setNodeAttribute(start - before.nodeSize, "keepBlank", false);
    }
  });
  if (tr.docChanged) view.dispatch(tr);
  return tr.steps.length;
}

function styleKey(style: BlockStyle): KeyboardShortcutCommand {
  return ({ editor }) => {
    setStyle(editor, style);
    return true;
  };
}

const statsOfDoc = remembered((doc: DocNode) => ({
  titles: doc.children.filter(isTitle).length,
  startsWithTitle: doc.firstChild !== null && isTitle(doc.firstChild),
}));

function isTitle(block: DocNode): boolean {
  return block.type.name === "chapterTitle";
}
