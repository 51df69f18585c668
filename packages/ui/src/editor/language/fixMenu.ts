import {
  type ContextMenuAnswer,
  type ContextMenuItem,
  type ContextMenuRequest,
  cutTo,
  type LangFix,
  type LangIssue,
  suggestFixes,
} from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { t } from "../../i18n/t";
import { textWithPlaces } from "../docText";
import type { DocRange } from "../findHighlight";
import { languageIssuesAt } from "./languageMarks";

const MAX_LABEL = 118;
const MAX_ITEMS = 10;

/** What a right click offers against the language marks at its place: for each issue its reason, then what can be done. */
export function fixMenu(editor: Editor, { isEditable, x, y }: ContextMenuRequest): ContextMenuAnswer | null {
  if (editor.isDestroyed || !isEditable || !editor.view.hasFocus()) return null;
  const { state, view } = editor;
  const clicked = view.posAtCoords({ left: x, top: y });
  const place = clicked && clicked.inside >= 0 ? clicked.pos : state.selection.from;

  const items: ContextMenuItem[] = [];
  const changes = new Map<string, Change>();
  const reasons = new Set<string>();
  for (const { issue, from } of languageIssuesAt(state, place)) {
    const start = from - issue.from;
    const text = textWithPlaces(state.doc.resolve(from).parent);
    const reason = cutTo(t(`language.reason.${issue.kind}`, { detail: issue.detail ?? "" }), MAX_LABEL);
    if (reasons.has(reason)) continue;
    reasons.add(reason);
    items.push({ id: `why-${items.length}`, label: reason, enabled: false });
    for (const fix of suggestFixes(issue, text)) {
      const id = `fix-${items.length}`;
      items.push({ id, label: cutTo(labelOf(fix, issue), MAX_LABEL), enabled: fix.action !== "hint" });
      if (fix.action === "hint") continue;
      const replacement = fix.action === "replace" ? fix.text : "";
      changes.set(id, {
        from: start + fix.from,
        to: start + fix.to,
        expected: text.slice(fix.from, fix.to),
        replacement,
      });
    }
  }
  if (items.length === 0) return null;
  return {
    items: items.slice(0, MAX_ITEMS),
    run(id) {
      const change = changes.get(id);
      if (change) replaceExpected(editor, change);
    },
  };
}

export interface Change extends DocRange {
  /** The text that was there when the author was asked, as `textWithPlaces` gives it. */
  readonly expected: string;
  readonly replacement: string;
}

/** Only while the expected text still stands there. The new one looks like the first letter it replaces. */
export function replaceExpected(editor: Editor, { from, to, expected, replacement }: Change): void {
  if (editor.isDestroyed) return;
  const { doc, tr, schema } = editor.state;
  if (to > doc.content.size || doc.textBetween(from, to, "", "\uFFFC") !== expected) return;
  tr.replaceWith(from, to, replacement ? schema.text(replacement, doc.nodeAt(from)?.marks) : []);
  editor.view.dispatch(tr.scrollIntoView());
  editor.view.focus();
}

function labelOf(fix: LangFix, { kind }: LangIssue): string {
  if (fix.action === "hint") return t(`language.advice.${fix.key}`);
  const text = fix.action === "replace" ? fix.text : "";
  if (kind === "dialogue") return t("language.fix.dialogue");
  if (kind === "quotes") return t("language.fix.quotes", { text });
  return fix.action === "remove" ? t("language.fix.remove", { word: fix.word }) : t("language.fix.replace", { text });
}
