import { type Editor, Mark } from "@tiptap/core";

/** Marks for the author's own eyes; they never reach the book. */
export const WORK_COLORS = ["yellow", "green", "blue", "pink"] as const;
export type WorkColor = (typeof WORK_COLORS)[number];

export type WorkMarkKind = "highlight" | "underline";
export const MARK_NAME: Readonly<Record<WorkMarkKind, string>> = {
  highlight: "workHighlight",
  underline: "workUnderline",
};

export const WorkHighlight = Mark.create({
  name: MARK_NAME.highlight,
  inclusive: false,
  addAttributes: () => ({ color: colorAttribute("data-work-hl") }),
  parseHTML: () => [{ tag: "mark[data-work-hl]" }],
  renderHTML: ({ mark, HTMLAttributes }) => [
    "mark",
    { ...HTMLAttributes, class: `mlv-work-hl mlv-work-hl--${workColor(mark.attrs.color)}` },
    0,
  ],
  addKeyboardShortcuts: () => ({ "Mod-Alt-h": ({ editor }) => toggleWorkMark(editor, "highlight", "yellow") }),
});

export const WorkUnderline = Mark.create({
  name: MARK_NAME.underline,
  inclusive: false,
  addAttributes: () => ({ color: colorAttribute("data-work-ul") }),
  parseHTML: () => [{ tag: "span[data-work-ul]" }],
  renderHTML: ({ mark, HTMLAttributes }) => [
    "span",
    { ...HTMLAttributes, class: `mlv-work-ul mlv-work-ul--${workColor(mark.attrs.color)}` },
    0,
  ],
});

/** The colour that the whole selection carries, or the caret stands in. */
export function activeWorkColor(editor: Editor, kind: WorkMarkKind): WorkColor | null {
  const name = MARK_NAME[kind];
  if (!editor.isActive(name)) return null;
  const { color } = editor.getAttributes(name);
  return WORK_COLORS.find((known) => known === color) ?? null;
}

/** false without a selection: such a mark needs a stretch of text. */
export function toggleWorkMark(editor: Editor, kind: WorkMarkKind, color: WorkColor): boolean {
  const { from, to, empty } = editor.state.selection;
  const type = editor.schema.marks[MARK_NAME[kind]];
  if (empty || !type) return false;
  const isOn = activeWorkColor(editor, kind) === color;
  const { tr } = editor.state;
  editor.view.focus();
  editor.view.dispatch(isOn ? tr.removeMark(from, to, type) : tr.addMark(from, to, type.create({ color })));
  return true;
}

export function clearWorkMarks(editor: Editor): boolean {
  const { from, to, empty } = editor.state.selection;
  if (empty) return false;
  const { tr } = editor.state;
  const { workHighlight, workUnderline } = editor.schema.marks;
  if (!workHighlight || !workUnderline) return false;
  editor.view.dispatch(tr.removeMark(from, to, workHighlight).removeMark(from, to, workUnderline));
  return true;
}

function colorAttribute(name: string) {
  return {
    default: "yellow",
    parseHTML: (element: HTMLElement) => workColor(element.getAttribute(name)),
    renderHTML: ({ color }: Record<string, unknown>) => ({ [name]: workColor(color) }),
  };
}

function workColor(value: unknown): WorkColor {
  return WORK_COLORS.find((color) => color === value) ?? "yellow";
}
