/*
 * Shows one glossary entry and sends each edit to the controller under the entry's id; the entry
 * it was given is never changed here. The fields keep drafts while one types, the definition has
 * its own editor, and below them the word can be merged into another or put in the trash.
 */
import { type GlossaryEntry, usedCategories } from "@marlevo/core";
import { Button, Field, leaveOnEnter, Select, TextInput, useDraft } from "@marlevo/kit";
import { useDeferredValue, useState } from "react";
import { AskingButton } from "../../../components/Question";
import { SuggestingInput } from "../../../components/SuggestingInput";
import { t } from "../../../i18n/t";
import { useKeptOpen } from "../../../state/useKeptOpen";
import { useController } from "../../../state/useProject";
import { DefinitionEditor } from "./DefinitionEditor";
import { FichaOfWord } from "./FichaOfWord";
import { Occurrences } from "./Occurrences";

/**
 * Shared with DefinitionEditor, which imports it as a type only, so the two modules do not load
 * each other in a circle.
 */
export interface OfEntry {
  readonly entry: GlossaryEntry;
}

export interface EntryCardProps extends OfEntry {
  /** Every living entry. */
  readonly all: readonly GlossaryEntry[];
}

/** What there is to know about a word. Another word needs another card, so that nothing typed here gets into it. */
export function EntryCard({ entry, all }: EntryCardProps) {
  useKeptOpen("glossary", entry.id);
  // The list holds this entry too, so with a length of 1 there is nothing to merge with.
  return (
    <section aria-label={t("glossary.view.ficha", { term: entry.term })} className="mlv-entry-card">
      <WordFields entry={entry} />
      <DefinitionEditor entry={entry} />
      <FichaOfWord entry={entry} />
      <Occurrences entry={entry} />
      {all.length > 1 && <Merge entry={entry} all={all} />}
      <Trash entry={entry} />
    </section>
  );
}

function WordFields({ entry: { id, term, aliases, category = "" } }: OfEntry) {
  const { updateEntry } = useController().glossary;
  // Each draft hands in its own field alone, so leaving one does not write an older value over
  // another.
  const termDraft = useDraft<HTMLInputElement>(term, (typed) => void updateEntry(id, { term: typed }));
  const aliasesDraft = useDraft<HTMLInputElement>(
    aliases.join(", "),
    (typed) => void updateEntry(id, { aliases: formsIn(typed, aliases) }),
  );
  const categoryDraft = useDraft<HTMLInputElement>(category, (typed) => void updateEntry(id, { category: typed }));
  return (
    <div className="mlv-entry-card__fields">
      <Field label={t("glossary.view.term")}>
        <TextInput own onKeyDown={leaveOnEnter} {...termDraft} />
      </Field>
      <Field label={t("glossary.view.aliases")} hint={t("glossary.view.aliasesHint")}>
        <TextInput own onKeyDown={leaveOnEnter} {...aliasesDraft} />
      </Field>
      <Field label={t("glossary.view.category")} hint={t("glossary.view.categoryHint")}>
        <SuggestingInput
          suggest={(state) => usedCategories(state.glossary)}
          onKeyDown={leaveOnEnter}
          {...categoryDraft}
        />
      </Field>
    </div>
  );
}

/** A form that came with a merged word may hold a comma of its own. It stays whole for as long as it is left as it was. */
function formsIn(typed: string, known: readonly string[]): readonly string[] {
  // Known forms with a comma are taken out first, and the rest is split. With "Torre, la" known,
  // "Torre, la, Atalaya" leaves ", Atalaya", and the result is "Torre, la", an empty piece and "
  // Atalaya" with its space. Nothing is trimmed or dropped here. A known form that is no longer
  // found as it was is split at its commas like any other text.
  const whole = known.filter((form) => form.includes(",") && typed.includes(form));
  const rest = whole.reduce((text, form) => text.replace(form, ""), typed);
  return [...whole, ...rest.split(",")];
}

/** Nothing brings a meaning back that somebody has written. */
function Trash({ entry: { id, term, status } }: OfEntry) {
  // The status "undefined" is a string that marks a word without a meaning, not a missing value.
  // Only such a word is given no question.
  const { trashEntry } = useController().glossary;
  return (
    <AskingButton
      question={status === "undefined" ? undefined : t("glossary.view.trashQuestion", { term })}
      yes={t("glossary.view.trashYes")}
      no={t("glossary.view.trashNo")}
      onYes={() => void trashEntry(id)}
    >
      {t("glossary.view.trash")}
    </AskingButton>
  );
}

/** The card shows before the long list that hardly anybody opens. */
const NOT_YET: readonly GlossaryEntry[] = [];

/**
 * The direction matters: this entry goes into the chosen one, so the target's id comes first in
 * the call.
 */
function Merge({ entry, all }: EntryCardProps) {
  const { mergeInto } = useController().glossary;
  // The empty string stands for no choice. It matches the first option and keeps the button
  // disabled.
  const [targetId, setTargetId] = useState("");
  // The first drawing gets the empty list, and the entries follow in a later one of lower
  // priority. The filter keeps a word from being merged into itself.
  const others = useDeferredValue(all, NOT_YET).filter(({ id }) => id !== entry.id);
  return (
    <div className="mlv-entry-card__line">
      <Select
        label={t("glossary.view.mergeLabel")}
        value={targetId}
        options={[
          { value: "", text: t("glossary.view.mergeChoose") },
          ...others.map(({ id, term }) => ({ value: id, text: term })),
        ]}
        onChange={setTargetId}
      />
      <Button disabled={targetId === ""} onClick={() => void mergeInto(targetId, entry.id)}>
        {t("glossary.view.merge")}
      </Button>
    </div>
  );
}
