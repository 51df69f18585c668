/*
 * Draws the project's search state as a status line, a list of results and a button that rebuilds
 * the index. The component reads the search and the selected node from the state; `statusOf` turns
 * the former into one sentence, and `Result` draws a single row. A click runs `openResult`, and
 * the row whose node is selected is marked as current.
 */
import type { SearchResult } from "@marlevo/core";
import { Button, LineButton } from "@marlevo/kit";
import { t } from "../../i18n/t";
import type { SearchState } from "../../state/projectState";
import { useController, useProject } from "../../state/useProject";
import { openResult } from "./openResult";
import "./SearchResults.css";
import { Snippet } from "./Snippet";

/** The scenes in which the searched words stand. Without a search there is nothing. */
export function SearchResults() {
  const controller = useController();
  const search = useProject((state) => state.search);
  const selectedId = useProject((state) => state.selectedId);
  if (!search) return null;

  return (
    <section aria-label={t("search.label")} className="mlv-results">
      <p role="status" className="mlv-small">
        {statusOf(search)}
      </p>
      <ul>
        {search.results.map((result) => (
          <li key={result.nodeId}>
            <Result
              result={result}
              isCurrent={result.nodeId === selectedId}
              onOpen={() => openResult(controller, result)}
            />
          </li>
        ))}
      </ul>
      <Button kind="link" title={t("search.rebuildHint")} onClick={controller.rebuildSearchIndex}>
        {t("search.rebuild")}
      </Button>
    </section>
  );
}

interface ResultProps {
  readonly result: SearchResult;
  readonly isCurrent: boolean;
  readonly onOpen: () => void;
}

function Result({ result: { title, path, matches, snippet }, isCurrent, onOpen }: ResultProps) {
  return (
    <LineButton current={isCurrent} className="mlv-result" onClick={onOpen}>
      <span className="mlv-own">{title}</span>
      <span className="mlv-small">
        {path.join(" › ")} · {t("search.matches", { count: matches })}
      </span>
      <span className="mlv-snippet">
        <Snippet text={snippet} />
      </span>
    </LineButton>
  );
}

/**
 * The order of the checks decides what is told. A failure hides any numbers, and numbers win over
 * loading, so scenes already found stay announced while a search still runs. With 240 scenes and
 * 100 results the line speaks of the best 100; with 3 and 3 it gives the plain count; with 0 it
 * says loading, or that nothing was found.
 */
function statusOf({ query, results, scenes, loading, failed }: SearchState): string {
  if (failed) return t("search.failed");
  if (scenes > results.length) return t("search.best", { count: scenes, listed: results.length });
  if (scenes > 0) return t("search.count", { count: scenes });
  return loading ? t("search.loading") : t("search.none", { query });
}
