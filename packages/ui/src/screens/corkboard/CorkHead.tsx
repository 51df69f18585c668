/*
 * Draws the head of the corkboard in two layouts from the same pieces: a single strip with a
 * popover in a small window, a full head with the filters below it otherwise. The folder and the
 * view are written to the workspace, while the goal belongs to the node and goes through the
 * controller. The filters come ready made from the parent and are merely placed here.
 */
import { type BinderNode, type CorkContainer, totalWords } from "@marlevo/core";
import { Popover, ScreenHead, Select, Strip, ToggleGroup, useSmallWindow } from "@marlevo/kit";
import type { ReactNode } from "react";
import { GoalBar } from "../../components/goals/GoalBar";
import { GoalInput } from "../../components/goals/GoalInput";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";

export interface CorkHeadProps {
  readonly folder: BinderNode;
  readonly containers: readonly CorkContainer[];
  /** Narrow down the cards; null while there are none. */
  readonly filters: ReactNode;
  /**
   * Needed in a small window alone, where the filters are out of sight in the popover and its
   * button has to tell that they are in use.
   */
  readonly isFiltered: boolean;
}

/** The folder that is shown, its goal, the ways to another view or folder, and the filters. A small window has one line for them. */
export function CorkHead({ folder: { id, title, goal }, containers, filters, isFiltered }: CorkHeadProps) {
  const { setNodeInfo } = useController();
  const { corkView, setCorkFolder } = useWorkspace();
  // The selector gives a number, so other changes of the project that leave the sum alone do not
  // draw the head again for its sake.
  const words = useProject(({ manifest }) => totalWords(manifest?.binder ?? [], id).words);
  const isSmall = useSmallWindow();

  // The key makes a new input for another folder, so that text typed for one folder cannot be
  // committed to the next. The bar is left out while there is no goal to measure against.
  const goalInput = (
    <GoalInput key={id} label={t("goals.folderGoal")} value={goal} onCommit={(text) => setNodeInfo(id, { goal: text })}>
      {goal && <GoalBar label={t("goals.folderGoal")} words={words} goal={goal} />}
    </GoalInput>
  );
  // Shared by both layouts. Each option shows its whole path, such as "Manuscrito / I", which
  // keeps folders of the same title in different places apart.
  const folders = {
    label: t("cork.folder"),
    value: id,
    options: containers.map((each) => ({ value: each.id, text: each.path.join(" / ") })),
    onChange: setCorkFolder,
  };

  if (isSmall) {
    return (
      <Strip className="mlv-cork__strip">
        <Select quiet shown={title} {...folders} />
        <Views />
        <Popover
          label={t(isFiltered ? "cork.moreFiltered" : "app.more")}
          text={t("app.more")}
          hint={isFiltered ? t("cork.filtered") : undefined}
          pressed={isFiltered || undefined}
        >
          {goalInput}
          {filters}
        </Popover>
      </Strip>
    );
  }
  return (
    <>
      <ScreenHead className="mlv-cork__head" title={title} hint={corkView === "cards" ? t("cork.hint") : undefined}>
        <div className="mlv-cork__goal">{goalInput}</div>
        <Views joined />
        <div className="mlv-cork__folder">
          <Select {...folders} />
        </div>
      </ScreenHead>
      {filters}
    </>
  );
}

/**
 * Reads and writes the view in the workspace rather than in state of its own, so the choice
 * outlasts a change between the two layouts.
 */
function Views({ joined }: { readonly joined?: boolean }) {
  const { corkView, setCorkView } = useWorkspace();
  return (
    <ToggleGroup
      joined={joined}
      className="mlv-cork__views"
      label={t("cork.view")}
      value={corkView}
      options={[
        { value: "cards", text: t("cork.viewCards") },
        { value: "outline", text: t("cork.viewOutline") },
      ]}
      onChange={setCorkView}
    />
  );
}
