/*
 * Draws the search field, the status buttons and the tag choice for the cards of one folder. It
 * keeps nothing itself: it shows what is wanted and reports a change of one part through change,
 * leaving the others out. The options are worked out from the unfiltered cards, so choosing one
 * does not make the others vanish. For status, null means all cards and an empty text means those
 * without a status.
 */
import { type BinderNode, distinctTexts, foldText, statusesPresent, usedTags } from "@marlevo/core";
import { SearchField, Select, ToggleGroup } from "@marlevo/kit";
import { t } from "../../i18n/t";
import type { CorkFiltersState } from "./useCorkFilters";

export interface CorkFiltersProps {
  readonly cards: readonly BinderNode[];
  readonly filters: CorkFiltersState;
}

/** Offers what the cards have. What is chosen stays in sight also in a folder without it, or nobody would know why it looks empty. */
export function CorkFilters({ cards, filters: { wanted, change } }: CorkFiltersProps) {
  const { status, tag, query } = wanted;
  const present = statusesPresent(cards);
  const statuses = distinctTexts([...present, status ?? ""]);
  // Offered where some cards have a status and others have none. If no card has one, the button
  // would hide nothing, so it appears there only when it was already chosen.
  const someHaveNone = present.length > 0 && cards.some((node) => !node.status);
  // The value must equal an option to show as pressed, and a press on that same value is turned
  // into null, which lifts the filter.
  const currentStatus = spelledAsIn(statuses, status);
  const tags = distinctTexts([...usedTags(cards), tag ?? ""]);
  return (
    <div className="mlv-cork__filters">
      <SearchField label={t("cork.search")} value={query} onChange={(text) => change({ query: text })} />
      <ToggleGroup
        label={t("cork.filterStatus")}
        value={currentStatus}
        options={[
          { value: null, text: t("cork.all") },
          ...statuses.map((value) => ({ value, text: value })),
          ...(someHaveNone || status === "" ? [{ value: "", text: t("cork.noStatus") }] : []),
        ]}
        onChange={(value) => change({ status: value === currentStatus ? null : value })}
      />
      {tags.length > 0 && (
        <Select
          quiet
          pressed={tag !== null}
          label={t("cork.filterTag")}
          value={spelledAsIn(tags, tag) ?? ""}
          options={[{ value: "", text: t("cork.anyTag") }, ...tags.map((value) => ({ value, text: value }))]}
          onChange={(value) => change({ tag: value || null })}
        />
      )}
    </div>
  );
}

/** What was chosen in one folder may be written differently in another. */
function spelledAsIn(texts: readonly string[], chosen: string | null): string | null {
  // Null and the empty text come back as they are, so "all" and "without status" stay apart. With
  // "Borrador" chosen and "borrador" in the list, the result is "borrador"; without a match the
  // chosen spelling is kept.
  return chosen && (texts.find((text) => foldText(text) === foldText(chosen)) ?? chosen);
}
