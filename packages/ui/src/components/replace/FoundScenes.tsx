/*
 * Lists the scenes in which the searched text was found, with the totals above and a warning when
 * parts of longer words would be replaced. The ticks are not kept here: they come in as
 * `excluded`, and the controller's replacer changes that set. The list can be very long, so its
 * items are built once per preview, LongList gets a fixed row height, and FoundScene is memoized.
 */
import { formatCount, type ReplacePreview, type ReplaceScene } from "@marlevo/core";
import { Button, Checkbox, classes } from "@marlevo/kit";
import { memo, useMemo } from "react";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { LongList } from "../list/LongList";
import { MARKED, Snippet } from "../search/Snippet";

export interface FoundScenesProps {
  readonly preview: ReplacePreview;
  /**
   * Holds the node ids of the scenes without a tick, so an empty set means that all are replaced.
   */
  readonly excluded: ReadonlySet<string>;
}

/** With two places where the text stands. */
const SCENE_HEIGHT_PX = 92;

/** Where the text stands, each scene with a tick. */
export function FoundScenes({ preview: { total: count, scenes }, excluded }: FoundScenesProps) {
  const { setAllIncluded } = useController().replacer;
  // A tick changes `excluded` but not `scenes`, so the items stay the same array and are not
  // rebuilt at each click.
  const items = useMemo(() => scenes.map((scene) => ({ id: scene.nodeId, scene })), [scenes]);
  // The search for a longer word may go through all the snippets, so it too runs again only for
  // new scenes.
  const word = useMemo(() => longerWordIn(scenes), [scenes]);
  return (
    <div>
      <div className="mlv-replace__summary">
        <p role="status">
          {scenes.length === 1
            ? t("replace.summaryOne", { count })
            : t("replace.summaryMany", { count, scenes: scenes.length })}
        </p>
        <Button kind="link" onClick={() => setAllIncluded(true)}>
          {t("replace.all")}
        </Button>
        <Button kind="link" onClick={() => setAllIncluded(false)}>
          {t("replace.none2")}
        </Button>
      </div>
      {word && <p className="mlv-small mlv-replace__inside">{t("replace.insideWords", { word })}</p>}
      <LongList items={items} rowHeightPx={SCENE_HEIGHT_PX}>
        {({ id, scene }) => <FoundScene scene={scene} isIncluded={!excluded.has(id)} />}
      </LongList>
    </div>
  );
}

/** A word of which only a part would be replaced, as "mañana" by whoever renames Ana. */
function longerWordIn(scenes: readonly ReplaceScene[]): string | undefined {
  for (const snippet of scenes.flatMap(({ snippets }) => snippets)) {
    // Splitting gives the text before the match, the match and the text after it; the defaults
    // stand in for a part that is absent.
    const [before = "", found = "", after = ""] = snippet.split(MARKED);
    // Takes the letters and digits that touch the match, and only where the match itself has one
    // at that edge. For "tar" in "Sol de tarde." the start is empty and the end is "de", which
    // gives "tarde". A match that ends in a space gets no end, for it does not cut a word.
    const start = /^[\p{L}\p{N}]/u.test(found) ? /[\p{L}\p{N}]*$/u.exec(before)?.[0] : "";
    const end = /[\p{L}\p{N}]$/u.test(found) ? /^[\p{L}\p{N}]*/u.exec(after)?.[0] : "";
    // The first cut word is enough for the warning. If no snippet has one, the function ends
    // without a value and no warning is shown.
    if (start || end) return `${start}${found}${end}`;
  }
}

interface FoundSceneProps {
  readonly scene: ReplaceScene;
  readonly isIncluded: boolean;
}

/**
 * When one scene is ticked, the other rows get the same scene and the same isIncluded, so memo
 * spares them the render.
 */
const FoundScene = memo(function FoundScene({ scene, isIncluded }: FoundSceneProps) {
  const { toggleScene } = useController().replacer;
  // `count` covers all the matches of the scene, while at most two snippets are shown: a third
  // would outgrow the row height given to LongList.
  const { nodeId, title, path, count, snippets } = scene;
  const where = `${path.join(" / ")} · ${formatCount(count)}`;
  return (
    <div className={classes("mlv-found", !isIncluded && "mlv-found--left-out")}>
      <Checkbox
        aria-label={t("replace.include", { title })}
        checked={isIncluded}
        onChange={() => toggleScene(nodeId)}
        label={
          <span className="mlv-cut" title={`${title}\n${where}`}>
            <b>{title}</b> <span className="mlv-small">{where}</span>
          </span>
        }
      />
      {snippets.slice(0, 2).map((snippet, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two places may read the same
        <p key={place} className="mlv-snippet mlv-cut">
          <Snippet text={snippet} />
        </p>
      ))}
    </div>
  );
});
