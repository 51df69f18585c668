/*
 * Shows a notice with two answers for a name that differs from the glossary: put the expected form
 * in its place, or ignore the found one from now on. The glossary goes to the name check through
 * `setNameSource`, and the marked name comes back through `markedNameAtCaret`. Both answers return
 * the focus to the editor.
 */
import { Button } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { replaceExpected } from "../../editor/language/fixMenu";
import { markedNameAtCaret } from "../../editor/language/nameCheck";
import { useEditorValue } from "../../editor/useEditorValue";
import { t } from "../../i18n/t";
import { ignoreName, setNameSource } from "../../state/languageNames";
import { useProject } from "../../state/useProject";
import "./NameNotice.css";

/** Asks about the marked name nearest to the caret. Nothing changes unless the author answers. */
export function NameNotice({ editor }: { readonly editor: Editor | null }) {
  const glossary = useProject((state) => state.glossary);
  useEffect(() => {
    setNameSource(glossary);
    // Runs before each changed glossary as well as on unmount, so no old terms stay behind.
    return () => setNameSource([]);
  }, [glossary]);

  const name = useEditorValue(editor, (open) => open && (markedNameAtCaret(open)?.name ?? null));
  if (!editor || !name) return null;
  const { found, expected } = name;

  function correct(open: Editor): void {
    // The place is looked up again at the click, because positions shift with every edit before
    // them.
    const marked = markedNameAtCaret(open);
    if (marked) replaceExpected(open, { from: marked.from, to: marked.to, expected: found, replacement: expected });
    open.view.focus();
  }

  return (
    <div role="status" aria-label={t("names.label")} className="mlv-name-notice">
      <p>{t("names.notice", { found, expected })}</p>
      <Button kind="quiet" onClick={() => correct(editor)}>
        {t("names.fix")}
      </Button>
      <Button
        kind="quiet"
        onClick={() => {
          ignoreName(found);
          editor.view.focus();
        }}
      >
        {t("names.other")}
      </Button>
    </div>
  );
}
