/*
 * Finds the lines of a text that look like titles, proposes a style for each and sets the styles
 * that the author leaves chosen. Candidates and choices are two lists side by side, in which the
 * same place means the same line. The editor is changed only by apply, in a single call; closing
 * the dialog leaves the text as it was.
 */
import { isChapterLine, isNumberLine, type TitleCandidate, titleCandidates } from "@marlevo/core";
import { Button, Dialog, Select } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useRef, useState } from "react";
import { STYLES, setBlockStyles } from "../../editor/blockStyles";
import { contentOfDoc } from "../../editor/docText";
import { t } from "../../i18n/t";
import "./SuggestTitlesDialog.css";

/**
 * A plain paragraph is not on offer, because "none" already leaves a line as it is.
 */
const CHOICES = [...STYLES.filter((style) => style !== "paragraph"), "none"] as const;
type Choice = (typeof CHOICES)[number];

export interface SuggestTitlesDialogProps {
  readonly editor: Editor;
  readonly onClose: () => void;
}

/** Lists the lines that look like titles in a text that came without styles. The author decides about each. */
export function SuggestTitlesDialog({ editor, onClose }: SuggestTitlesDialogProps) {
  // Read once, when the dialog opens. Each index points into the document of that moment, and the
  // choices rely on the list keeping its order.
  const [candidates] = useState(() => titleCandidates(contentOfDoc(editor.state.doc)));
  const [choices, setChoices] = useState(() => proposedChoices(candidates));
  const mainButton = useRef<HTMLButtonElement>(null);
  // Lines set to "none" drop out through the empty list. Candidates at 0, 4 and 5 with
  // chapterTitle, none and subtitle leave the entries for 0 and 5, so the button counts 2.
  const chosen = candidates.flatMap(({ index }, place) => {
    const style = choices[place];
    return style === undefined || style === "none" ? [] : { index, style };
  });

  function apply(): void {
    setBlockStyles(editor, chosen);
    onClose();
  }

  const close = <Button onClick={onClose}>{t("suggest.close")}</Button>;
  if (candidates.length === 0) {
    return (
      <Dialog width={440} title={t("suggest.title")} onClose={onClose} actions={close}>
        <p role="status">{t("suggest.none")}</p>
      </Dialog>
    );
  }
  return (
    <Dialog
      title={t("suggest.title")}
      initialFocus={mainButton}
      onClose={onClose}
      actions={
        <>
          {close}
          <Button ref={mainButton} kind="primary" disabled={chosen.length === 0} onClick={apply}>
            {t("suggest.apply", { count: chosen.length })}
          </Button>
        </>
      }
    >
      <p>{t("suggest.intro")}</p>
      <ul className="mlv-title-candidates">
        {candidates.map(({ index, text }, place) => (
          <li key={index}>
            <span className="mlv-own mlv-cut" title={text}>
              {text}
            </span>
            <Select
              quiet
              label={text}
              value={choices[place] ?? "none"}
              options={CHOICES.map((value) => ({ value, text: nameOf(value) }))}
              onChange={(choice) => setChoices(choices.with(place, choice))}
            />
          </li>
        ))}
      </ul>
    </Dialog>
  );
}

/** A title, and the lines right below it as its subtitles, but for the first chapter below the title of a part. */
function proposedChoices(candidates: readonly TitleCandidate[]): readonly Choice[] {
  return candidates.map(({ index, text }, place) => {
    const isBelowTitle = candidates[place - 1]?.index === index - 1;
    return isBelowTitle && !isChapterLine(text) && !isNumberLine(text) ? "subtitle" : "chapterTitle";
  });
}

function nameOf(choice: Choice): string {
  // "none" is no style of the toolbar and has a text of its own; the others share the toolbar's
  // names.
  return choice === "none" ? t("suggest.none_option") : t(`toolbar.styles.${choice}`);
}
