import type { CaretSpot } from "@marlevo/core";
import {
  Checkbox,
  CloseIcon,
  closeOnEscape,
  DownIcon,
  IconButton,
  Popover,
  SearchField,
  Strip,
  TextInput,
  UpIcon,
  useSmallWindow,
} from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { t } from "../i18n/t";
import { useController } from "../state/useProject";
import { caretSpotOf, placeCaret } from "./caretSpot";
import {
  docSearchState,
  replaceAll,
  replaceCurrent,
  revealCurrent,
  setDocSearch,
  standsAtMatch,
  stepDocSearch,
} from "./docSearch";
import "./FindBar.css";
import { forgetReachedSpot, markReturnSpot } from "./returnSpot";
import { useEditorValue } from "./useEditorValue";

const MAX_LETTERS = 200;

export interface FindBarProps {
  readonly editor: Editor;
  readonly query: string;
  readonly onQuery: (query: string) => void;
  /** The author has asked for the bar. When its text only comes back with it, the keyboard stays there. */
  readonly isAskedFor: boolean;
  readonly onKeyboard: () => void;
  readonly onClose: () => void;
}

/** Finds and replaces in the open scene. */
export function FindBar({ editor, query, onQuery, isAskedFor, onKeyboard, onClose }: FindBarProps) {
  const controller = useController();
  const field = useRef<HTMLInputElement>(null);
  const start = useRef<CaretSpot | null>(null);
  const [replacement, setReplacement] = useState("");
  const [wholeWord, setWholeWord] = useState(false);
  const [matchCase, setMatchCase] = useState(false);
  const [italic, setItalic] = useState(false);
  const [replaced, setReplaced] = useState<number | null>(null);
  const { matches, current } = useEditorValue(editor, docSearchState);
  const isSmall = useSmallWindow();

  useEffect(() => {
    markReturnSpot(controller, editor);
    return () => setDocSearch(editor, null);
  }, [controller, editor]);

  useEffect(() => {
    setReplaced(null);
    if (!standsAtMatch(editor)) start.current = caretSpotOf(editor);
    setDocSearch(editor, query === "" ? null : { query, matchCase, wholeWord });
    if (editor.view.hasFocus()) return; // the author writes there
    if (!revealCurrent(editor) && start.current) placeCaret(editor, start.current);
  }, [editor, query, matchCase, wholeWord]);

  useLayoutEffect(() => {
    if (!isAskedFor) return;
    field.current?.select();
    onKeyboard();
  }, [isAskedFor, onKeyboard]);

  function close(): void {
    editor.view.focus();
    editor.commands.scrollIntoView();
    forgetReachedSpot(controller, editor);
    onClose();
  }

  function replaceOne(): void {
    replaceCurrent(editor, replacement, italic);
    if (docSearchState(editor).matches.length === 0) editor.view.focus(); // the button switches itself off
  }

  function replaceEach(): void {
    setReplaced(replaceAll(editor, replacement, italic));
    editor.view.focus(); // where the author reads what came of it, and can undo it
  }

  const inUse = [
    wholeWord && t("findBar.wholeWord"),
    matchCase && t("findBar.matchCase"),
    italic && t("findBar.italic"),
  ]
    .filter(Boolean)
    .join(", ");
  const hasMatches = matches.length > 0;
  const count = hasMatches ? t("findBar.count", { current: current + 1, total: matches.length }) : t("findBar.none");
  const replacing = (
    <>
      <Strip>
        <TextInput
          aria-label={t("findBar.replaceWith")}
          placeholder={t("findBar.replaceWith")}
          maxLength={MAX_LETTERS}
          value={replacement}
          onChange={(event) => setReplacement(event.target.value)}
          onKeyDown={onEnter(() => replaceCurrent(editor, replacement, italic))}
        />
        <IconButton disabled={!hasMatches} onClick={replaceOne}>
          {t("findBar.replace")}
        </IconButton>
        <IconButton disabled={!hasMatches} onClick={replaceEach}>
          {t("findBar.replaceAll")}
        </IconButton>
      </Strip>
      <Strip className="mlv-find-bar__options">
        <Checkbox label={t("findBar.wholeWord")} checked={wholeWord} onChange={setWholeWord} />
        <Checkbox label={t("findBar.matchCase")} checked={matchCase} onChange={setMatchCase} />
        <Checkbox label={t("findBar.italic")} checked={italic} onChange={setItalic} />
        <span role="status" className="mlv-small">
          {replaced !== null && t("findBar.replaced", { count: replaced })}
        </span>
        <IconButton
          disabled={query === ""}
          onClick={() =>
            controller.replacer.open({ find: query, replaceWith: replacement, matchCase, wholeWord, italic })
          }
        >
          {t("findBar.project")}
        </IconButton>
        {italic && <p className="mlv-small">{t("replace.italicHint")}</p>}
      </Strip>
    </>
  );
  return (
    <search aria-label={t("findBar.label")} className="mlv-find-bar" onKeyDown={closeOnEscape(close)}>
      <Strip>
        <SearchField
          ref={field}
          strip
          label={t("findBar.find")}
          maxLength={MAX_LETTERS}
          value={query}
          onChange={onQuery}
          onKeyDown={onEnter((press) => stepDocSearch(editor, press.shiftKey ? -1 : 1))}
        />
        <span role="status" className="mlv-small">
          {query !== "" && count}
        </span>
        <IconButton
          icon={<UpIcon />}
          label={t("findBar.previous")}
          disabled={!hasMatches}
          onClick={() => stepDocSearch(editor, -1)}
        />
        <IconButton
          icon={<DownIcon />}
          label={t("findBar.next")}
          disabled={!hasMatches}
          onClick={() => stepDocSearch(editor, 1)}
        />
        {isSmall && (
          <Popover
            label={inUse ? `${t("app.more")}: ${inUse}` : t("app.more")}
            text={t("app.more")}
            hint={inUse}
            pressed={inUse !== "" || undefined}
          >
            {replacing}
          </Popover>
        )}
        <IconButton icon={<CloseIcon />} label={t("findBar.close")} onClick={close} />
      </Strip>
      {!isSmall && replacing}
    </search>
  );
}

function onEnter(act: (press: KeyboardEvent) => void): (press: KeyboardEvent) => void {
  return (press) => {
    if (press.key !== "Enter" || press.nativeEvent.isComposing) return;
    press.preventDefault();
    act(press);
  };
}
