/*
 * Lays out the glossary screen: the list of words, the card of the selected one and the buttons
 * for export, italics and the way back. Words and selection come from the project store, so a
 * choice made elsewhere, such as in the text's menu, shows here. Only whether the italics dialog
 * is open is kept locally.
 */
import { liveEntries } from "@marlevo/core";
import { Button, ScreenHead } from "@marlevo/kit";
import { useMemo, useState } from "react";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { requestWriteFocus } from "../../../state/writeFocus";
import { EntryCard } from "./EntryCard";
import { ExportGlossary } from "./ExportGlossary";
import { GlossaryItalicDialog } from "./GlossaryItalicDialog";
import "./GlossaryView.css";
import { WordList } from "./WordList";

/** The words of the author's world, and what they mean. It takes the place of the text. */
export function GlossaryView() {
  const { glossary } = useController();
  const entries = useProject((state) => state.glossary);
  const selectedId = useProject((state) => state.glossaryView?.selectedId) ?? null;
  const [isItalicOpen, setIsItalicOpen] = useState(false);
  // The card and the buttons work with this filtered list, while WordList gets the full one and
  // filters for itself.
  const living = useMemo(() => liveEntries(entries), [entries]);
  // The selected id can outlive its entry, for instance after a deletion. Then nothing is found
  // and the hint to pick a word takes the card's place, if there are words left.
  const selected = living.find(({ id }) => id === selectedId);

  function backToText(): void {
    requestWriteFocus();
    glossary.closeView();
  }

  // The card is keyed by the entry's id, so choosing another word mounts a new card and no local
  // state passes from one word to the next.
  return (
    <section aria-label={t("glossary.view.label")} className="mlv-glossary-view">
      <ScreenHead title={t("glossary.view.title")}>
        <ExportGlossary disabled={living.length === 0} />
        <Button disabled={living.length === 0} onClick={() => setIsItalicOpen(true)}>
          {t("glossary.italic.button")}
        </Button>
        <Button onClick={backToText}>{t("glossary.view.back")}</Button>
      </ScreenHead>
      <WordList entries={entries} selectedId={selectedId} />
      {selected ? (
        <EntryCard key={selected.id} entry={selected} all={living} />
      ) : (
        living.length > 0 && <p className="mlv-to-come">{t("glossary.view.pick")}</p>
      )}
      {isItalicOpen && <GlossaryItalicDialog onClose={() => setIsItalicOpen(false)} />}
    </section>
  );
}
