/*
 * Searches the book for all forms of an entry and lists the scenes that hold them, each with its
 * number of matches. The forms go to a hook that runs the search and returns its places, or a word
 * for waiting or failure; the summary line and the list are both drawn from that one value. A
 * click opens the scene with the form found there as the search text.
 */
import { formsOf, type SearchResult } from "@marlevo/core";
import { useEffect, useState } from "react";
import { MARKED } from "../../../components/search/Snippet";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { requestWriteFocus } from "../../../state/writeFocus";
import type { OfEntry } from "./EntryCard";

/** Where the word stands in the book, and the way there. */
export function Occurrences({ entry }: OfEntry) {
  const { openOccurrence } = useController();
  const forms = formsOf(entry);
  const places = usePlaces(forms);

  function open({ nodeId, snippet }: SearchResult): void {
    requestWriteFocus();
    // Takes the form as this scene has it, which may be an alias or differ in capitals from the
    // entry's term. The quotes are part of the query. A snippet without a marked piece gives an
    // empty one.
    const [, shown = ""] = MARKED.exec(snippet) ?? [];
    void openOccurrence(nodeId, `"${shown}"`);
  }

  return (
    <section aria-label={t("glossary.occurrences.label")}>
      <h2 className="mlv-heading">{t("glossary.occurrences.title")}</h2>
      <p role="status" className="mlv-muted">
        {summaryOf(places)}
      </p>
      {Array.isArray(places) && (
        <ul className="mlv-word-places">
          {places.slice(0, LISTED).map((place) => (
            <li key={place.nodeId}>
              <button type="button" onClick={() => open(place)}>
                <span className="mlv-own" title={[...place.path, place.title].join(" / ")}>
                  <span className="mlv-cut">{place.path.join(" / ")}</span>
                  <span className="mlv-cut">{` / ${place.title}`}</span>
                </span>
                <span className="mlv-small">{place.matches}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
      {places.length > LISTED && Array.isArray(places) && (
        <p className="mlv-muted">{t("glossary.occurrences.more", { count: places.length - LISTED })}</p>
      )}
    </section>
  );
}

/**
 * Limits the rows, not the count: with 60 scenes, 50 are listed, the line below tells of 10 more,
 * and the summary covers all 60.
 */
const LISTED = 50;

/**
 * The two words are strings and have a length of their own, so Array.isArray has to be asked
 * before a length is taken for a number of scenes.
 */
type Places = readonly SearchResult[] | "awaited" | "failed";

/** The answer for these forms and no others. */
function usePlaces(forms: readonly string[]): Places {
  const { findOccurrences } = useController();
  // As one string the forms compare by value; an array built anew in a render would start the
  // search again each time. It is split at the same line breaks below, so a form must not contain
  // one.
  const asked = forms.join("\n");
  const [answer, setAnswer] = useState<{ readonly asked: string; readonly places: Places } | null>(null);
  useEffect(() => {
    // Cleared when the forms change or the component goes away, so a slow answer to an earlier
    // search cannot overwrite a later one.
    let isWanted = true;
    const take = (places: Places) => isWanted && setAnswer({ asked, places });
    findOccurrences(asked.split("\n")).then(take, () => take("failed"));
    return () => {
      isWanted = false;
    };
  }, [asked, findOccurrences]);
  // In the render right after a change the state still holds the old answer. Comparing what was
  // asked shows the waiting text at once instead of places that belong to other forms.
  return answer?.asked === asked ? answer.places : "awaited";
}

function summaryOf(places: Places): string {
  if (places === "awaited") return t("glossary.occurrences.loading");
  if (places === "failed") return t("glossary.occurrences.failed");
  if (places.length === 0) return t("glossary.occurrences.none");
  // Adds up matches, not scenes: one match in a scene and two in another make 3 in 2 scenes.
  const count = places.reduce((sum, { matches }) => sum + matches, 0);
  return t("glossary.occurrences.summary", { count, scenes: places.length });
}
