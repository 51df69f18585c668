import type { ReplacePreview, ReplaceScene } from "@marlevo/core";
import { Button, Checkbox, classes } from "@marlevo/kit";
import { memo } from "react";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { Snippet } from "../search/Snippet";

export interface FoundScenesProps {
  readonly preview: ReplacePreview;
  readonly excluded: ReadonlySet<string>;
}

/** Where the text stands, each scene with a tick. */
export function FoundScenes({ preview: { total: count, scenes }, excluded }: FoundScenesProps) {
  const { setAllIncluded } = useController().replacer;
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
      <ul>
        {scenes.map((scene) => (
          <FoundScene key={scene.nodeId} scene={scene} isIncluded={!excluded.has(scene.nodeId)} />
        ))}
      </ul>
    </div>
  );
}

interface FoundSceneProps {
  readonly scene: ReplaceScene;
  readonly isIncluded: boolean;
}

const FoundScene = memo(function FoundScene({ scene, isIncluded }: FoundSceneProps) {
  const { toggleScene } = useController().replacer;
  const { nodeId, title, path, count, snippets } = scene;
  const where = `${path.join(" / ")} · ${count}`;
  return (
    <li className={classes("mlv-found", !isIncluded && "mlv-found--left-out")}>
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
    </li>
  );
});
