/*
 * Shows a ficha as a form in which each section of its text has an editor of its own. The content
 * is parsed once when the form mounts, its sections are arranged in groups by the kind of ficha,
 * and a change in one box is merged into the whole text before it goes to documentChanged. When
 * the text is replaced all boxes are built anew, and a caret kept above them returns the author to
 * the same field.
 */
import {
  arrangeSheet,
  type BinderNode,
  type CaretSpot,
  EMPTY_DOCUMENT,
  parseSheet,
  type SceneContent,
  type SceneNode,
} from "@marlevo/core";
import { classes } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type RefObject, useId, useRef, useState } from "react";
import { caretSpotOf, placeCaret } from "../../../editor/caretSpot";
import { SceneEditor, type SceneEditorProps } from "../../../editor/SceneEditor";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { centerCaret } from "../../../state/writeFocus";
import { OpenText } from "../OpenText";
import { SheetHead } from "./SheetHead";
import "./SheetView.css";
import { createSheetText, PREAMBLE } from "./sheetText";

interface SheetViewProps {
  readonly node: BinderNode;
  readonly loadKey: number;
}

/** A ficha as a form to fill in: each subtitle of its text is a field. Whoever writes in it writes on when the text is replaced. */
export function SheetView({ node, loadKey }: SheetViewProps) {
  // Kept here because the key of OpenText holds the load key and the kind: when either changes,
  // everything below is mounted anew and would forget the caret.
  const keyboard = useRef<FieldCaret>(null);
  return (
    <div className="mlv-sheet">
      <SheetHead node={node} />
      <OpenText key={`${loadKey} ${node.loreKind}`}>
        {(content) => <Fields content={content} kind={node.loreKind} loadKey={loadKey} keyboard={keyboard} />}
      </OpenText>
    </div>
  );
}

/** Where the author wrote when the text was replaced. */
interface FieldCaret {
  readonly field: string;
  readonly spot: CaretSpot | null;
}

interface FieldsProps {
  readonly content: SceneContent;
  readonly kind: string | undefined;
  readonly loadKey: number;
  readonly keyboard: RefObject<FieldCaret | null>;
}

function Fields({ content, kind, loadKey, keyboard }: FieldsProps) {
  const { documentChanged } = useController();
  // Parsed once per mount and not on later renders, so the places of the boxes stay fixed while
  // the author types.
  const [sheet] = useState(() => parseSheet(content));
  const [groups] = useState(() => arrangeSheet(kind, sheet.sections));
  // Remembers what each box now holds, so it must be the same one for the life of the form; a new
  // one would fall back to the text as it was loaded.
  const [changeText] = useState(() => createSheetText(sheet));

  // The number in field counts the sections of that title up to and including this one. With
  // Miedos, Aspecto, Miedos and Lema at places 1 to 4, the box at place 3 finds two and becomes
  // "Miedos 2".
  const box = (place: number, title: string, blocks: readonly SceneNode[]) => (
    <SheetBox
      key={place}
      field={`${title} ${sheet.sections.slice(0, place).filter((section) => section.title === title).length}`}
      title={title}
      blocks={blocks}
      keyboard={keyboard}
      onChange={(read, words) => {
        // What is reported is the whole ficha, under the load key of the text this form was built
        // from.
        const whole = changeText(place, { read, words });
        documentChanged(loadKey, whole.read, whole.words);
      }}
    />
  );

  return (
    <>
      {sheet.preamble.length > 0 && (
        <div className="mlv-sheet__group mlv-sheet__group--wide">
          {box(PREAMBLE, t("sheet.preamble"), sheet.preamble)}
        </div>
      )}
      {groups.map(({ id, size, columns, indices }) => (
        <div
          key={id}
          className={classes("mlv-sheet__group", `mlv-sheet__group--${size}`)}
          style={{ "--columns": columns }}
        >
          {indices.map((index) => {
            // The groups may show sections in another order than the text. The index is that of
            // the text, moved by one because place 0 is the preamble, so the layout does not
            // change what is saved.
            const section = sheet.sections[index];
            return section && box(index + 1, section.title || t("sheet.untitledField"), section.blocks);
          })}
        </div>
      ))}
    </>
  );
}

interface SheetBoxProps extends Pick<SceneEditorProps, "onChange">, Pick<FieldsProps, "keyboard"> {
  /** Its title and number among those of that title: in another text it may stand elsewhere. */
  readonly field: string;
  readonly title: string;
  readonly blocks: readonly SceneNode[];
}

/** A field, written in like any scene. */
function SheetBox({ field, title, blocks, keyboard, onChange }: SheetBoxProps) {
  const isLocked = useProject((state) => state.editing?.isLocked);
  const id = useId();
  // The last editor is kept because follow() is told of its end only by a new value, and must
  // still ask the old one for its caret.
  const open = useRef<Editor>(null);

  // Takes the caret from an editor that goes and gives it to the one that comes for the same
  // field. The old editor has to be read before the ref is overwritten.
  function follow(editor: Editor | null): void {
    if (open.current?.view.hasFocus()) keyboard.current = { field, spot: caretSpotOf(open.current) };
    open.current = editor;
    if (!editor) return;
    // In a small window the name fills the view.
    if (editor.view.hasFocus()) editor.view.dom.closest("section")?.scrollIntoView({ block: "nearest" });
    // A box for another field leaves the caret for the one it belongs to.
    if (keyboard.current?.field !== field) return;
    placeCaret(editor, keyboard.current.spot);
    editor.view.focus();
    // Used up, or a later editor of this field would take the keyboard again.
    keyboard.current = null;
    requestAnimationFrame(() => centerCaret(editor)); // only then is the form as high as it was
  }

  return (
    <section className="mlv-sheet__box" aria-labelledby={id}>
      <h3 id={id} className="mlv-label">
        {title}
      </h3>
      <SceneEditor
        label={title}
        content={blocks.length > 0 ? { type: "doc", content: blocks } : EMPTY_DOCUMENT}
        isLocked={isLocked}
        onChange={onChange}
        onEditor={follow}
      />
    </section>
  );
}
