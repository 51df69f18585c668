/*
 * Offers a row of colours for highlights, another for underlines, and a button that clears such
 * marks. Nothing is kept here: what is pressed or enabled is read from the editor through
 * useEditorValue, and each click goes straight to the editor.
 */
import { Button, Field, Popover } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useEditorValue } from "../../editor/useEditorValue";
import {
  activeWorkColor,
  clearWorkMarks,
  toggleWorkMark,
  WORK_COLORS,
  type WorkMarkKind,
} from "../../editor/workMarks";
import { t } from "../../i18n/t";
import "./WorkMarksMenu.css";

/** Marks that the author makes for later. */
export function WorkMarksMenu({ editor }: { readonly editor: Editor | null }) {
  // The key tells only whether there is a text. Going straight from one editor to another keeps
  // it, and the panel with it.
  return (
    <Popover
      key={editor ? "open" : "closed"} // without a text its panel closes
      label={t("workMarks.title")}
      text={t("workMarks.title")}
      hint={t("workMarks.hint")}
      disabled={!editor}
    >
      {editor && <Marks editor={editor} />}
    </Popover>
  );
}

function Marks({ editor }: { readonly editor: Editor }) {
  // Enables the clearing button and picks the note below it. The swatches do not depend on it.
  const hasSelection = useEditorValue(editor, ({ state }) => !state.selection.empty);
  return (
    <>
      <Swatches editor={editor} kind="highlight" />
      <Swatches editor={editor} kind="underline" />
      <Button disabled={!hasSelection} onClick={() => clearWorkMarks(editor)}>
        {t("workMarks.clear")}
      </Button>
      <p className="mlv-small">{t(hasSelection ? "workMarks.note" : "workMarks.needSelection")}</p>
    </>
  );
}

/**
 * The class for each kind of mark. Each colour adds a second class made from it, with two dashes
 * and the colour's name, so the styles need one for every entry of WORK_COLORS.
 */
const LOOKS: Readonly<Record<WorkMarkKind, string>> = { highlight: "mlv-work-hl", underline: "mlv-work-ul" };

function Swatches({ editor, kind }: { readonly editor: Editor; readonly kind: WorkMarkKind }) {
  // Asked for each kind on its own, so a highlight and an underline can show as pressed at the
  // same time.
  const current = useEditorValue(editor, (open) => activeWorkColor(open, kind));
  return (
    <Field group label={t(`workMarks.${kind}`)}>
      <div className="mlv-work-colors">
        {WORK_COLORS.map((color) => {
          // Goes into the label and the title, since the button itself shows nothing but a letter
          // that is hidden from screen readers.
          const name = t(`workMarks.colors.${color}`);
          return (
            <button
              key={color}
              type="button"
              className="mlv-work-color"
              aria-label={t(`workMarks.${kind}Color`, { color: name })}
              aria-pressed={color === current}
              title={name}
              onClick={() => toggleWorkMark(editor, kind, color)}
            >
              <span aria-hidden="true" className={`${LOOKS[kind]} ${LOOKS[kind]}--${color}`}>
                A
              </span>
            </button>
          );
        })}
      </div>
    </Field>
  );
}
