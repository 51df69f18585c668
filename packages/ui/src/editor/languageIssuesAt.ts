import type { LangIssue } from "@marlevo/core";
import { type EditorState, PluginKey } from "@tiptap/pm/state";
import type { DecorationSet } from "@tiptap/pm/view";

/** Under this key the language marks keep their decorations, each with its `LangIssue` in `spec.issue`. */
export const LANGUAGE_KEY = new PluginKey<{ readonly decorations: DecorationSet }>("mlvLanguage");

export interface PlacedIssue {
  readonly issue: LangIssue;
  readonly from: number;
  readonly to: number;
}

/** What is marked at a place of the text, or else right before it. */
export function languageIssuesAt(state: EditorState, pos: number): readonly PlacedIssue[] {
  const marks = LANGUAGE_KEY.getState(state)?.decorations;
  if (!marks) return [];
  const here = marks.find(pos, pos + 1);
  const found = here.length > 0 ? here : marks.find(Math.max(0, pos - 1), pos);
  return found.flatMap(({ from, to, spec }) => (spec.issue ? [{ issue: spec.issue, from, to }] : []));
}
