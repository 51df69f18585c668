/*
 * Lists the scenes of one copy and shows a preview of the chosen one. Pending saves are settled
 * before the copy is read, so the comparison is made after them. The loaded list is then overlaid
 * with what was restored here, and the filter, the search and the limit are applied while drawing.
 * A restore reported by `CopyPreview` changes that overlay and closes the preview.
 */
import { type CopyScene, formatCount } from "@marlevo/core";
import { LineButton } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useAnswer } from "../../state/useAnswer";
import { useController } from "../../state/useProject";
import { CopyPreview } from "./CopyPreview";

/** "diff": those that changed or are gone. "lost": only what is gone. */
export type SceneFilter = "diff" | "lost" | "all";

export interface CopyScenesProps {
  readonly copy: string;
  readonly filter: SceneFilter;
  readonly query: string;
}

/** More than this nobody reads; the search narrows them. */
const SHOWN = 200;

/** The scenes of one copy, and beside them what the chosen one would bring back. */
export function CopyScenes({ copy, filter, query }: CopyScenesProps) {
  const { host, settle } = useController();
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Holds the restored scenes in the order in which they came back, so the last one names the
  // message beside the list.
  const [restored, setRestored] = useState<readonly CopyScene[]>([]);
  const scenes = useAnswer(copy, async () => {
    await settle(); // what cannot be saved is all the more reason to look into a copy
    return host.listCopyScenes(copy);
  });

  // What was brought back is the same now. Reading the whole copy again would tell no more.
  const restoredIds = new Set(restored.map(({ nodeId }) => nodeId));
  // While the answer is pending or has failed this list is empty; `drawList` looks at `scenes`
  // itself to tell those cases from a copy in which nothing passes.
  const compared = (scenes && "value" in scenes ? scenes.value : []).map(
    (scene): CopyScene => (restoredIds.has(scene.nodeId) ? { ...scene, status: "same" } : scene),
  );
  // Looked up among all scenes, not the visible ones, so an open preview survives a filter or a
  // search that hides its row.
  const chosen = compared.find(({ nodeId }) => nodeId === chosenId);
  const latest = restored.at(-1);

  function drawList() {
    if (!scenes) return <p>{t("recover.loading")}</p>;
    if ("failure" in scenes) return <p role="alert">{t("recover.failed", { message: scenes.failure })}</p>;
    // Filter and search run over the whole copy before the cut. With 350 matches the first 200 are
    // drawn and the note gives both numbers; a narrower search can reach the rest.
    const visible = compared.filter((scene) => passes(scene, filter) && isFound(scene, query));
    if (visible.length === 0) return <p>{t("recover.none")}</p>;
    return (
      <>
        <ul>
          {visible.slice(0, SHOWN).map(({ nodeId, title, words, path, status }) => (
            <li key={nodeId}>
              <LineButton aria-pressed={nodeId === chosenId} onClick={() => setChosenId(nodeId)}>
                <span>
                  <b className="mlv-own">{t("recover.scene", { title, words: formatCount(words) })}</b>{" "}
                  <span className="mlv-small">
                    {[path.join(" / "), t(`recover.status.${status}`)].filter(Boolean).join(" · ")}
                  </span>
                </span>
              </LineButton>
            </li>
          ))}
        </ul>
        {visible.length > SHOWN && (
          <p className="mlv-small">{t("recover.more", { shown: SHOWN, total: visible.length })}</p>
        )}
      </>
    );
  }

  return (
    <div className="mlv-recover__panes">
      <div aria-live="polite" className="mlv-recover__list">
        {drawList()}
      </div>
      <div className="mlv-recover__preview">
        {chosen ? (
          <CopyPreview
            key={chosen.nodeId}
            copy={copy}
            scene={chosen}
            onRestored={() => {
              setRestored([...restored, chosen]);
              // Closing the preview makes room for the message that names the restored scene.
              setChosenId(null);
            }}
          />
        ) : (
          <>
            {latest && <p role="status">{t("recover.done", { title: latest.title })}</p>}
            <p className="mlv-to-come">{t("recover.pick")}</p>
          </>
        )}
      </div>
    </div>
  );
}

/**
 * A missing scene passes under all three filters, a changed one under "diff" and "all", and an
 * unchanged one just under "all". A scene restored here therefore leaves the list unless all are
 * shown.
 */
function passes({ status }: CopyScene, filter: SceneFilter): boolean {
  return filter === "all" || status === "missing" || (filter === "diff" && status === "changed");
}

/**
 * Path and title are joined before the comparison, so a search may span them: "i mar" finds the
 * scene "Mar" in the folder "I". An empty search finds everything.
 */
function isFound({ path, title }: CopyScene, query: string): boolean {
  return [...path, title].join(" ").toLowerCase().includes(query.trim().toLowerCase());
}
