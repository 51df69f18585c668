/*
 * Shows the text tools and passes each press to the writing it is given. The place tells which
 * marks and which paragraph style to show as chosen, and the editor carries out the changes.
 * Nothing is remembered here, so a button looks pressed only once the place says so.
 */
import type { LayoutStyles } from "@marlevo/core";
import { BoldIcon, Button, IconButton, ItalicIcon, Select, ToolRule, UnderlineIcon } from "@marlevo/kit";
import { useLabels } from "../workspace/labels";
import type { Writing } from "./useWriting";
import "./writing.css";

/**
 * Each mark serves as key, as the name looked up in the place and as the argument of toggle. The
 * const assertion keeps the label names literal, so that they can index the labels.
 */
const MARKS = [
  ["bold", "storyBold", BoldIcon, "Ctrl+B"],
  ["italic", "storyItalic", ItalicIcon, "Ctrl+I"],
  ["underline", "storyUnderline", UnderlineIcon, "Ctrl+U"],
] as const;

interface WritingBarProps {
  readonly writing: Writing;
  readonly styles: LayoutStyles;
  readonly onCancel: () => void;
}

/** The tools of the text, in the toolbar, while the author writes on a page. */
export function WritingBar({ writing, styles, onCancel }: WritingBarProps) {
  const labels = useLabels();
  // Either may be missing: without a place no mark is pressed and the list shows its first entry,
  // and without an editor presses on marks or styles do nothing. That first entry has an empty
  // value, which is passed to setStyle as null.
  const { editor, place } = writing;
  return (
    // biome-ignore lint/a11y/useSemanticElements: tools are no set of fields
    <div role="group" aria-label={labels.storyEditing} title={labels.storyEditing} className="mlv-writing-bar">
      {MARKS.map(([mark, label, Icon, hint]) => (
        <IconButton
          key={mark}
          icon={<Icon />}
          label={labels[label]}
          hint={hint}
          pressed={place?.marks.includes(mark) ?? false}
          onClick={() => editor?.toggle(mark)}
        />
      ))}
      <Select
        quiet
        label={labels.styles.applyTo}
        title={labels.styles.applyTo}
        value={place?.styleId ?? ""}
        options={[
          { value: "", text: labels.styles.byType },
          ...styles.paragraphStyles.map(({ id, name }) => ({ value: id, text: name })),
        ]}
        onChange={(id) => editor?.setStyle(id || null)}
      />
      <ToolRule />
      <Button kind="primary" title="Esc" onClick={() => void writing.finish()}>
        {labels.storyDone}
      </Button>
      <IconButton onClick={onCancel}>{labels.storyCancel}</IconButton>
    </div>
  );
}
