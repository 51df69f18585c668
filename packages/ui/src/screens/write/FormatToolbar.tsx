import {
  BoldIcon,
  BookmarkIcon,
  ClearStylesIcon,
  FindTitlesIcon,
  ItalicIcon,
  SceneBreakIcon,
  SearchIcon,
  Select,
  SplitIcon,
  ToolLine,
  ToolRule,
  UnderlineIcon,
} from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type FocusEvent, useState } from "react";
import { LanguageMenu } from "../../components/language/LanguageMenu";
import { clearStyles, currentStyle, STYLES, setStyle, titleStats } from "../../editor/blockStyles";
import { insertSceneBreak } from "../../editor/sceneBreak";
import { useEditorValue } from "../../editor/useEditorValue";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { FormatPanel } from "./FormatPanel";
import "./FormatToolbar.css";
import { placeBookmark } from "./markers/placeBookmark";
import { SuggestTitlesDialog } from "./SuggestTitlesDialog";
import { changeText, MarkButton, Tool } from "./Tool";
import { WorkMarksMenu } from "./WorkMarksMenu";

export interface FormatToolbarProps {
  /** null while there is no text to format. */
  readonly editor: Editor | null;
  readonly onFind: () => void;
}

/** A few styles and marks that mean something; colours and fonts belong to the layout of the book. */
export function FormatToolbar({ editor, onFind }: FormatToolbarProps) {
  const [isSuggesting, setIsSuggesting] = useState(false);

  return (
    <ToolLine
      aria-label={t("toolbar.label")}
      className="mlv-format"
      moreText={t("app.more")}
      late={[
        <WorkMarksMenu key="marks" editor={editor} />,
        <LanguageMenu key="language" />,
        <LateTools key="rest" editor={editor} onSuggest={() => setIsSuggesting(true)} />,
      ]}
    >
      <StyleSelect editor={editor} />
      <ToolRule />
      <MarkButton editor={editor} mark="bold" icon={<BoldIcon />} />
      <MarkButton editor={editor} mark="italic" icon={<ItalicIcon />} />
      <MarkButton editor={editor} mark="underline" icon={<UnderlineIcon />} />
      <Tool
        icon={<SearchIcon />}
        label={t("findBar.button")}
        hint={t("findBar.buttonHint")}
        disabled={!editor}
        onClick={onFind}
      />
      {isSuggesting && editor && <SuggestTitlesDialog editor={editor} onClose={() => setIsSuggesting(false)} />}
    </ToolLine>
  );
}

interface LateToolsProps extends OfEditor {
  readonly onSuggest: () => void;
}

/** What has no room in a narrow column. */
function LateTools({ editor, onSuggest }: LateToolsProps) {
  return (
    <>
      <BookmarkButton editor={editor} />
      <ToolRule />
      <Tool
        icon="—"
        label={t("toolbar.dialogueDash")}
        disabled={!editor}
        onClick={() => changeText(editor, insertDash)}
      />
      <Tool
        icon={<SceneBreakIcon />}
        label={t("toolbar.sceneBreak")}
        disabled={!editor}
        onClick={() => changeText(editor, insertSceneBreak)}
      />
      <ToolRule />
      <Tool
        icon={<ClearStylesIcon />}
        label={t("toolbar.clearStyles")}
        hint={t("toolbar.clearStylesHint")}
        disabled={!editor}
        onClick={() => editor && clearStyles(editor)}
      />
      <Tool
        icon={<FindTitlesIcon />}
        label={t("toolbar.suggestTitles")}
        hint={t("toolbar.suggestTitlesHint")}
        disabled={!editor}
        onClick={onSuggest}
      />
      <SplitButton editor={editor} />
      <FormatPanel />
    </>
  );
}

interface OfEditor {
  readonly editor: Editor | null;
}

function StyleSelect({ editor }: OfEditor) {
  const style = useEditorValue(editor, (open) => (open ? currentStyle(open) : "paragraph"));

  // As its list closes, the keyboard comes back to the box. The next letters would choose a style instead of being written.
  function onFocus({ target, currentTarget: box, relatedTarget: before }: FocusEvent): void {
    if (target === box && before instanceof HTMLOptionElement) editor?.view.focus();
  }

  return (
    <Select
      quiet
      label={t("toolbar.style")}
      value={style}
      options={STYLES.map((value) => ({ value, text: t(`toolbar.styles.${value}`) }))}
      disabled={!editor}
      onChange={(chosen) => editor && setStyle(editor, chosen)}
      onFocus={onFocus}
    />
  );
}

function BookmarkButton({ editor }: OfEditor) {
  const { bookmarks } = useController();
  const docId = useProject((state) => state.editing?.nodeId);
  return (
    <Tool
      icon={<BookmarkIcon />}
      label={t("bookmarks.toolbar")}
      hint={t("bookmarks.toolbarHint")}
      disabled={!editor || !docId}
      onClick={() => editor && docId && placeBookmark(bookmarks, editor, docId)}
    />
  );
}

function SplitButton({ editor }: OfEditor) {
  const { requestSplit } = useController();
  const canSplit = useEditorValue(editor, (open) => open !== null && hasTwoChapters(open));
  return (
    <Tool
      icon={<SplitIcon />}
      label={t("toolbar.split")}
      hint={t("toolbar.splitHint")}
      disabled={!canSplit}
      onClick={requestSplit}
    />
  );
}

function hasTwoChapters(editor: Editor): boolean {
  const { titles, startsWithTitle } = titleStats(editor);
  return titles > 1 || (titles === 1 && !startsWithTitle);
}

function insertDash({ state, view }: Editor): void {
  view.dispatch(state.tr.insertText("—").scrollIntoView());
}
