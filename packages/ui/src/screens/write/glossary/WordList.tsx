import { filterEntries, type GlossaryEntry, pendingCount, recentPending } from "@marlevo/core";
import { Checkbox, EmptyText, LineButton, moveFocus, SearchField, ToggleGroup, takeFreeKeyboard } from "@marlevo/kit";
import { memo, useDeferredValue, useEffect, useMemo, useRef, useState } from "react";
import { LongList } from "../../../components/list/LongList";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";

export interface WordListProps {
  readonly entries: readonly GlossaryEntry[];
  readonly selectedId: string | null;
}

type Tab = "recent" | "all";

/** Finds a word: among all of them, or among the latest that still wait for their meaning. */
export function WordList({ entries, selectedId }: WordListProps) {
  const { selectEntry } = useController().glossary;
  const pending = pendingCount(entries);
  const [tab, setTab] = useState<Tab>(selectedId === null && pending > 0 ? "recent" : "all");
  const [query, setQuery] = useState("");
  const [onlyUndefined, setOnlyUndefined] = useState(false);
  const searched = useDeferredValue(query); // a long list is made in the pauses, or the next letter would have to wait
  const shown = useMemo(
    () =>
      tab === "recent" ? recentPending(entries, searched) : filterEntries(entries, { query: searched, onlyUndefined }),
    [tab, entries, searched, onlyUndefined],
  );
  const column = useKeyboardHere(selectedId);

  return (
    <div ref={column} className="mlv-word-list">
      <SearchField label={t("glossary.view.search")} value={query} onChange={setQuery} />
      <ToggleGroup
        label={t("glossary.view.label")}
        value={tab}
        options={[
          { value: "recent", text: t("glossary.recent.tab", { count: pending }) },
          { value: "all", text: t("glossary.recent.all") },
        ]}
        onChange={setTab}
      />
      {tab === "recent" ? (
        <p className="mlv-small">{t("glossary.recent.hint")}</p>
      ) : (
        <Checkbox label={t("glossary.view.onlyUndefined")} checked={onlyUndefined} onChange={setOnlyUndefined} />
      )}
      {shown.length > 0 ? (
        <Words entries={shown} selectedId={selectedId} onChoose={selectEntry} />
      ) : (
        <EmptyText>{whyEmpty()}</EmptyText>
      )}
    </div>
  );

  function whyEmpty(): string {
    if (filterEntries(entries).length === 0) return t("glossary.view.empty");
    return t(tab === "recent" && query.trim() === "" ? "glossary.recent.none" : "glossary.view.noMatches");
  }
}

interface WordsProps {
  readonly entries: readonly GlossaryEntry[];
  readonly selectedId: string | null;
  readonly onChoose: (id: string) => void;
}

const WORD_HEIGHT_PX = 40;

/** One stop for the Tab key; the arrows go from word to word. */
function Words({ entries, selectedId, onChoose }: WordsProps) {
  const scroller = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another word is what has to come into sight
  useEffect(() => {
    scroller.current?.querySelector("[aria-current]")?.scrollIntoView({ block: "nearest" });
  }, [selectedId]);
  const stopId = entries.some(({ id }) => id === selectedId) ? selectedId : entries[0]?.id;
  return (
    <div ref={scroller} className="mlv-word-list__words">
      <LongList items={entries} rowHeightPx={WORD_HEIGHT_PX} stopId={stopId} onKeyDown={moveFocus}>
        {(entry) => (
          <Word entry={entry} isCurrent={entry.id === selectedId} isTabStop={entry.id === stopId} onChoose={onChoose} />
        )}
      </LongList>
    </div>
  );
}

interface WordProps extends Pick<WordsProps, "onChoose"> {
  readonly entry: GlossaryEntry;
  readonly isCurrent: boolean;
  readonly isTabStop: boolean;
}

const Word = memo(function Word({ entry: { id, term, status }, isCurrent, isTabStop, onChoose }: WordProps) {
  return (
    <LineButton current={isCurrent} tabIndex={isTabStop ? 0 : -1} onClick={() => onChoose(id)}>
      <span className="mlv-own mlv-cut" title={term}>
        {term}
      </span>
      {status === "undefined" && <span className="mlv-small">{t("glossary.view.undefinedBadge")}</span>}
    </LineButton>
  );
});

/** The text has gone with the keyboard, and so has the card of a word that was merged or deleted. */
function useKeyboardHere(selectedId: string | null) {
  const column = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another word takes the card of the one before away
  useEffect(() => {
    takeFreeKeyboard(column.current?.querySelector("input") ?? null);
  }, [selectedId]);
  return column;
}
