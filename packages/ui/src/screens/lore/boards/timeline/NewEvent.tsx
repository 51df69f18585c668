import { addEvent, MAX_TITLE, newId, sortByYear, type TimelineData } from "@marlevo/core";
import { Button, Field, PanelSection, TextInput } from "@marlevo/kit";
import { type ChangeEvent, type FormEvent, useRef, useState } from "react";
import { t } from "../../../../i18n/t";
import { useUnsentTexts } from "../../../../state/useUnsentTexts";
import type { BoardEdit } from "../editor/useBoard";
import { readYear } from "./readYear";

interface NewEventProps {
  readonly boardId: string;
  readonly edit: BoardEdit<TimelineData>;
  readonly canSort: boolean;
  readonly onAdd: (id: string) => void;
}

const NOTHING = { title: "", date: "", year: "" };

export function NewEvent({ boardId, edit, canSort, onAdd }: NewEventProps) {
  const [unsent, setUnsent] = useUnsentTexts(`event.${boardId}`); // the author may leave in the middle of a sentence
  const typed = { ...NOTHING, ...unsent };
  const [isFull, setIsFull] = useState(false);
  const [notYear, setNotYear] = useState<string>();
  const first = useRef<HTMLInputElement>(null);

  function boxFor(field: keyof typeof NOTHING) {
    const onChange = ({ currentTarget: { value } }: ChangeEvent<HTMLInputElement>) =>
      setUnsent({ ...typed, [field]: value });
    return { own: true, maxLength: MAX_TITLE, value: typed[field], onChange };
  }

  function add(event: FormEvent): void {
    event.preventDefault();
    const { title, date, year } = typed;
    if (!title.trim() && !date.trim()) return;
    const sortedBy = readYear(year);
    setNotYear(sortedBy === undefined ? year : undefined);
    if (sortedBy === undefined) return;
    const id = newId();
    const added = edit((timeline) => addEvent(timeline, { title, date, year: sortedBy }, id));
    setIsFull(!added);
    if (!added) return;
    setUnsent({});
    onAdd(id);
    first.current?.focus();
  }

  return (
    <PanelSection title={t("boards.timeline.add")}>
      <form className="mlv-board-form" onSubmit={add}>
        <Field label={t("boards.timeline.title")} error={isFull ? t("boards.timeline.full") : undefined}>
          <TextInput ref={first} aria-label={t("boards.timeline.newTitle")} {...boxFor("title")} />
        </Field>
        <Field label={t("boards.timeline.date")}>
          <TextInput
            aria-label={t("boards.timeline.newDate")}
            placeholder={t("boards.timeline.dateHint")}
            {...boxFor("date")}
          />
        </Field>
        <Field label={t("boards.timeline.year")} error={notYear && t("boards.timeline.notYear", { text: notYear })}>
          <TextInput
            aria-label={t("boards.timeline.newYear")}
            placeholder={t("boards.timeline.yearHint")}
            inputMode="numeric"
            {...boxFor("year")}
          />
        </Field>
        <Button type="submit">{t("boards.timeline.addButton")}</Button>
      </form>
      <div className="mlv-board-form">
        <Button disabled={!canSort} onClick={() => edit(sortByYear)}>
          {t("boards.timeline.sort")}
        </Button>
        <p className="mlv-small">{t("boards.timeline.sortHint")}</p>
      </div>
    </PanelSection>
  );
}
