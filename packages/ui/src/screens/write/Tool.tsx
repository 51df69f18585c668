import { IconButton, type IconButtonProps } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import type { ReactNode } from "react";
import { useEditorValue } from "../../editor/useEditorValue";
import { t } from "../../i18n/t";

/** Pressed with the mouse, it leaves the keyboard in the text. */
export function Tool(props: IconButtonProps) {
  return <IconButton onMouseDown={(event) => event.preventDefault()} {...props} />;
}

export interface MarkButtonProps {
  /** null while there is no text to format. */
  readonly editor: Editor | null;
  readonly mark: "bold" | "italic" | "underline";
  readonly icon: ReactNode;
}

export function MarkButton({ editor, mark, icon }: MarkButtonProps) {
  const isOn = useEditorValue(editor, (open) => open?.isActive(mark) ?? false);
  return (
    <Tool
      icon={icon}
      label={t(`toolbar.${mark}`)}
      pressed={isOn}
      disabled={!editor}
      onClick={() => changeText(editor, (open) => open.commands.toggleMark(mark))}
    />
  );
}

/** The author goes on writing, so the text has the keyboard before it changes. */
export function changeText(editor: Editor | null, change: (editor: Editor) => void): void {
  if (!editor) return;
  editor.view.focus();
  change(editor);
}
