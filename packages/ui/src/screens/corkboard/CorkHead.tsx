import { type BinderNode, type CorkContainer, totalWords } from "@marlevo/core";
import { ScreenHead, Select, ToggleGroup } from "@marlevo/kit";
import { GoalBar } from "../../components/goals/GoalBar";
import { GoalInput } from "../../components/goals/GoalInput";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";

export interface CorkHeadProps {
  readonly folder: BinderNode;
  readonly containers: readonly CorkContainer[];
}

/** The folder that is shown, its goal, and the ways to another view or folder. */
export function CorkHead({ folder: { id, title, goal }, containers }: CorkHeadProps) {
  const { setNodeInfo } = useController();
  const { corkView, setCorkView, setCorkFolder } = useWorkspace();
  const words = useProject(({ manifest }) => totalWords(manifest?.binder ?? [], id).words);
  return (
    <ScreenHead className="mlv-cork__head" title={title} hint={t("cork.hint")}>
      <div className="mlv-cork__goal">
        <GoalInput
          key={id}
          label={t("goals.folderGoal")}
          value={goal}
          onCommit={(text) => setNodeInfo(id, { goal: text })}
        >
          {goal && <GoalBar label={t("goals.folderGoal")} words={words} goal={goal} />}
        </GoalInput>
      </div>
      <ToggleGroup
        joined
        className="mlv-cork__views"
        label={t("cork.view")}
        value={corkView}
        options={[
          { value: "cards", text: t("cork.viewCards") },
          { value: "outline", text: t("cork.viewOutline") },
        ]}
        onChange={setCorkView}
      />
      <div className="mlv-cork__folder">
        <Select
          label={t("cork.folder")}
          value={id}
          options={containers.map((each) => ({ value: each.id, text: each.path.join(" / ") }))}
          onChange={setCorkFolder}
        />
      </div>
    </ScreenHead>
  );
}
