/*
 * Offers the glossary's actions for the word at the caret and links that word to an entry. A right
 * click yields the term's range and the menu items; sending first looks for entries alike and, if
 * there are some, keeps the range with them in state while the dialog asks. The mark is set in the
 * text once an entry id is known, either picked in the dialog or returned by sendTerm. The hover
 * card is mounted here too, for the same editor.
 */
import {
  type ContextMenuAnswer,
  type ContextMenuRequest,
  findEntry,
  type GlossaryMatch,
  resolveEntry,
  similarEntries,
} from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { useEffect, useEffectEvent, useState } from "react";
import { applyGlossaryMark, markedEntry, type TermRange, termRange } from "../../../editor/glossaryTerm";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import type { MarkerBridgeProps } from "../markers/NotesBridge";
import { GlossaryDuplicateDialog } from "./GlossaryDuplicateDialog";
import { TermCard } from "./TermCard";

interface Question {
  readonly range: TermRange;
  readonly matches: readonly GlossaryMatch[];
}

/** Ties the words of the glossary to the text of the open scene: a right click sends one there, the pointer shows what it means. */
export function GlossaryBridge({ editor, docId }: MarkerBridgeProps) {
  const { glossary, registerMenuSource, store } = useController();
  const [question, setQuestion] = useState<Question | null>(null);

  // As an effect event it sees the current editor and store on each right click, though it is
  // registered once per editor. Null means that the glossary has nothing to add to this menu.
  const offer = useEffectEvent(({ isEditable }: ContextMenuRequest): ContextMenuAnswer | null => {
    if (!isEditable || !editor || editor.isDestroyed || !editor.view.hasFocus()) return null;
    const range = termRange(editor);
    if (!range) return null;
    const { glossary: entries } = store.getState();
    const known = findEntry(entries, range.text);
    // A word can carry the mark of one entry while its letters match another, or none, so both are
    // looked up.
    const marked = resolveEntry(entries, markedEntry(editor, range) ?? "");
    const shown = known ?? marked;
    // With «Ardemar» in the glossary, an unmarked ARDEMAR gets both items: known is found, marked
    // is not. Once it is marked with that same entry, sending would change nothing and viewing
    // alone is left.
    const items = [
      (!marked || marked !== known) && { id: "send", label: t("glossary.menu.send") },
      shown && { id: "view", label: t("glossary.menu.view") },
    ];
    return {
      items: items.filter((item) => !!item),
      run: (id) => (id === "view" ? glossary.openView(shown?.id) : ask(editor, range)),
    };
  });

  useEffect(() => {
    if (editor) return registerMenuSource((request) => offer(request));
  }, [editor, registerMenuSource]);

  function ask(text: Editor, range: TermRange): void {
    const matches = similarEntries(store.getState().glossary, range.text);
    if (matches.length > 0) setQuestion({ range, matches });
    else void send(text, range);
  }

  async function send(text: Editor, range: TermRange): Promise<void> {
    // Without a result from sendTerm there is no id to point to, and the text stays as it is.
    const sent = await glossary.sendTerm(range.text, docId ?? undefined);
    if (sent) applyGlossaryMark(text, range, sent.entry.id);
  }

  if (!editor) return null;
  return (
    <>
      <TermCard editor={editor} />
      {question && (
        <GlossaryDuplicateDialog
          term={question.range.text}
          matches={question.matches}
          onUse={(id) => {
            applyGlossaryMark(editor, question.range, id);
            setQuestion(null);
          }}
          onCreate={() => {
            void send(editor, question.range);
            setQuestion(null);
          }}
          onView={(id) => {
            setQuestion(null);
            glossary.openView(id);
          }}
          onCancel={() => setQuestion(null)}
        />
      )}
    </>
  );
}
