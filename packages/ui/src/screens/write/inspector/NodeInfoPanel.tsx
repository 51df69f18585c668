/*
 * Draws the fields that describe one binder node: synopsis, status, goal and tags, and for a node
 * in the bible also its kind and picture. Each field is a small component that takes the node and
 * reads its current value from it. Status, kind and goal are written back through setNodeInfo with
 * the node's id and just the one property that changed.
 */
import { type BinderNode, isHidden, isInBible, loreTemplates, MAX_SYNOPSIS, statusChoices } from "@marlevo/core";
import { Field, leaveOnEnter, PanelSection, Select, TextArea, useDraft } from "@marlevo/kit";
import { GoalBar } from "../../../components/goals/GoalBar";
import { GoalInput } from "../../../components/goals/GoalInput";
import { FichaImageButton, useFichaImage } from "../../../components/images/FichaImageButton";
import { LoreImage } from "../../../components/images/LoreImage";
import { SuggestingInput } from "../../../components/SuggestingInput";
import { t } from "../../../i18n/t";
import { totalOf } from "../../../state/project/wordCounts";
import { useController, useProject } from "../../../state/useProject";
import { useSynopsis } from "../../../state/useSynopsis";
import "./NodeInfoPanel.css";
import { TagsField } from "./TagsField";

export interface OfNode {
  readonly node: BinderNode;
}

/** What the author notes down about a scene or a ficha. None of it ever gets into the book. */
export function NodeInfoPanel({ node }: OfNode) {
  // Decided by where the node lies in the binder and not by its loreKind, so a ficha without a
  // kind still gets the select to choose one.
  const isFicha = useProject(({ manifest }) => manifest !== null && isInBible(manifest.binder, node.id));
  return (
    <PanelSection title={t("info.title")}>
      <SynopsisField node={node} />
      <StatusField node={node} />
      {isFicha && <KindSelect node={node} />}
      {isFicha && <ImageField node={node} />}
      <SceneGoal node={node} />
      <TagsField node={node} />
    </PanelSection>
  );
}

function SynopsisField({ node }: OfNode) {
  const draft = useSynopsis(node);
  return (
    <Field label={t("info.synopsis")}>
      <TextArea own rows={4} maxLength={MAX_SYNOPSIS} placeholder={t("info.synopsisHint")} {...draft} />
    </Field>
  );
}

/**
 * A node without a status is edited as an empty string, so the draft starts from text in either
 * case.
 */
function StatusField({ node: { id, status = "" } }: OfNode) {
  const { setNodeInfo } = useController();
  const draft = useDraft<HTMLInputElement>(status, (typed) => setNodeInfo(id, { status: typed }));
  return (
    <Field label={t("info.status")}>
      <SuggestingInput
        suggest={({ manifest }) => statusChoices(manifest?.binder ?? [])}
        placeholder={t("info.statusHint")}
        onKeyDown={leaveOnEnter}
        {...draft}
      />
    </Field>
  );
}

/**
 * A loreKind that matches none of the templates selects the empty entry, the same as having no
 * kind.
 */
function KindSelect({ node: { id, loreKind } }: OfNode) {
  const { setNodeInfo } = useController();
  const lore = useProject((state) => state.manifest?.lore);
  // Hidden kinds are left out, except the one this node already has, which the select could not
  // show otherwise. With kinds A and B and B hidden, a node of kind B is offered both, a node of
  // kind A only A.
  const kinds = loreTemplates(lore).filter((kind) => kind.id === loreKind || !isHidden(lore, kind.id));
  return (
    <Select
      label={t("lore.fichas.kind")}
      value={kinds.find((kind) => kind.id === loreKind)?.id ?? ""}
      options={[
        { value: "", text: t("lore.fichas.chooseKind") },
        ...kinds.map((kind) => ({ value: kind.id, text: kind.name })),
      ]}
      onChange={(kind) => setNodeInfo(id, { loreKind: kind })}
    />
  );
}

function ImageField({ node }: OfNode) {
  const picture = useFichaImage(node);
  return (
    <Field group label={t("lore.fichas.imageLabel")}>
      <div className="mlv-ficha-image">
        {picture && <LoreImage id={picture.id} alt={picture.name} />}
        <FichaImageButton node={node} />
      </div>
    </Field>
  );
}

/**
 * The goal is handed to setNodeInfo as the text that was typed; nothing is parsed here. The bar
 * appears only once the node has a goal.
 */
function SceneGoal({ node: { id, goal } }: OfNode) {
  const { setNodeInfo } = useController();
  const words = useProject((state) => totalOf(state, id).words);
  return (
    <GoalInput label={t("goals.sceneGoal")} value={goal} onCommit={(text) => setNodeInfo(id, { goal: text })}>
      {goal && <GoalBar label={t("goals.sceneGoal")} words={words} goal={goal} />}
    </GoalInput>
  );
}
