import type { AssistantTask } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { closeHistory } from "@tiptap/pm/history";
import type { Node } from "@tiptap/pm/model";
import { replaceRange } from "./docSearch";
import { textWithPlaces } from "./docText";
import type { DocRange } from "./findHighlight";

export interface Passage {
  readonly text: string;
  readonly range: DocRange;
}

/** What a task works on: the selection, or else the paragraph with the caret; only an analysis reads the whole scene. */
export function passageFor({ state: { doc, selection } }: Editor, task: AssistantTask): Passage {
  const { from, to, $from, empty } = selection;
  if (!empty) return passage(doc, { from, to });
  if (task === "analyze") return passage(doc, { from: 0, to: doc.content.size });
  return passage(doc, { from: $from.start(), to: $from.end() });
}

function passage(doc: Node, { from, to }: DocRange): Passage {
  const text = doc.textBetween(from, to, "\n\n", ({ type }) => (type.name === "hardBreak" ? "\n" : ""));
  return { text, range: { from, to } };
}

/**
 * Puts a new form in the place of a fragment: the only one in the scene, or else the only one in the passage it was found in.
 * Gives the passage as it is now; null when there is no such place any more, and then nothing changed.
 */
export function replaceFragment(
  editor: Editor,
  { original, replacement }: { readonly original: string; readonly replacement: string },
  within: DocRange,
): DocRange | null {
  const { tr, doc } = editor.state;
  const found = locateFragment(doc, original, within);
  if (!found) return null;
  replaceRange(tr, found, replacement, false);
  editor.view.dispatch(closeHistory(tr)); // a step of its own for undo
  return isInside(found, within) ? { from: within.from, to: within.to + replacement.length - original.length } : within;
}

function locateFragment(doc: Node, fragment: string, within: DocRange): DocRange | null {
  if (fragment === "") return null;
  const found: DocRange[] = [];
  doc.descendants((block, position) => {
    if (!block.isTextblock) return true;
    const text = textWithPlaces(block);
    for (let at = text.indexOf(fragment); at >= 0; at = text.indexOf(fragment, at + 1)) {
      const from = position + 1 + at;
      found.push({ from, to: from + fragment.length });
    }
    return false;
  });
  const [only, ...others] = found.length > 1 ? found.filter((range) => isInside(range, within)) : found;
  return only && others.length === 0 ? only : null;
}

function isInside({ from, to }: DocRange, within: DocRange): boolean {
  return from >= within.from && to <= within.to;
}
