import { allFichas, type Binder, type BoardHit, formatCount, liveEntries, liveImages } from "@marlevo/core";
import { SearchField, takeFreeKeyboard } from "@marlevo/kit";
import { useDeferredValue, useState } from "react";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { LoreHits } from "./LoreHits";
import "./LoreSearch.css";
import type { LoreSection } from "./loreSections";
import { useFullText } from "./useFullText";

export interface LoreSearchProps {
  readonly sections: readonly LoreSection[];
  readonly onOpenBoard: (found: BoardHit) => void;
}

const NOTHING: Binder = [];

/** Finds a name in everything that the author knows about the world of the book. */
export function LoreSearch({ sections, onOpenBoard }: LoreSearchProps) {
  const [query, setQuery] = useState("");
  const needle = useDeferredValue(query.trim()); // what is found is made in the pauses, or the next letter would have to wait
  const answer = useFullText(needle);
  return (
    <section aria-label={t("lore.search.title")} className="mlv-lore-search">
      <SearchField ref={takeFreeKeyboard} label={t("lore.search.label")} value={query} onChange={setQuery} />
      {needle === "" ? (
        <Counts />
      ) : (
        <LoreHits needle={needle} answer={answer} sections={sections} onOpenBoard={onOpenBoard} />
      )}
    </section>
  );
}

function Counts() {
  const fichas = useProject(({ manifest }) => allFichas(manifest?.binder ?? NOTHING).length);
  const words = useProject(({ glossary }) => liveEntries(glossary).length);
  const images = useProject(({ assets }) => liveImages(assets).length);
  return (
    <dl className="mlv-lore-search__counts">
      {(
        [
          ["fichas", fichas],
          ["words", words],
          ["images", images],
        ] as const
      ).map(([name, count]) => (
        <div key={name}>
          <dt>{t(`lore.search.${name}`)}</dt>
          <dd>{formatCount(count)}</dd>
        </div>
      ))}
    </dl>
  );
}
