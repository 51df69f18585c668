import { type Binder, type CustomCategory, countFichas, type LoreTemplate } from "@marlevo/core";
import { Button, Checkbox, DownIcon, IconButton, Links, UpIcon } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { useWorkspace } from "../../../state/workspace";
import { pluralOf } from "../loreSections";
import { CategoryForm } from "./CategoryForm";

/** What is being done to one of the author's own categories. */
export interface RowStep {
  readonly id: string;
  readonly doing: "editing" | "deleting";
}

export interface KindRowProps {
  readonly template: LoreTemplate;
  /** Only a category of the author's own can be changed. */
  readonly custom: CustomCategory | undefined;
  readonly isHidden: boolean;
  readonly isFirst: boolean;
  readonly isLast: boolean;
  readonly step: RowStep["doing"] | null;
  readonly onStep: (step: RowStep | null) => void;
}

const NOTHING: Binder = [];

export function KindRow({ template, custom, isHidden, isFirst, isLast, step, onStep }: KindRowProps) {
  const { lore } = useController();
  const count = useProject(({ manifest }) => countFichas(manifest?.binder ?? NOTHING, template.id));
  const { id } = template;
  const name = pluralOf(template);

  return (
    <li>
      <div className="mlv-categories__row">
        <Checkbox
          label={name}
          aria-label={t("lore.categories.show", { name })}
          checked={!isHidden}
          onChange={(isShown) => lore.setHidden(id, !isShown)}
        />
        {custom && step === null && (
          <Links>
            <Button
              kind="link"
              aria-label={t("lore.categories.openOf", { name })}
              onClick={() => useWorkspace.getState().setLoreSection(id)}
            >
              {t("lore.categories.open")}
            </Button>
            <Button
              kind="link"
              aria-label={t("lore.categories.editOf", { name })}
              onClick={() => onStep({ id, doing: "editing" })}
            >
              {t("lore.categories.edit")}
            </Button>
            <Button
              kind="link"
              aria-label={t("lore.categories.deleteOf", { name })}
              onClick={() => onStep({ id, doing: "deleting" })}
            >
              {t("lore.categories.delete")}
            </Button>
          </Links>
        )}
        <span className="mlv-small">{t("lore.categories.count", { count })}</span>
        <IconButton
          icon={<UpIcon />}
          label={t("lore.categories.moveUpOf", { name })}
          title={t("lore.categories.moveUp")}
          disabled={isFirst}
          onClick={() => lore.move(id, -1)}
        />
        <IconButton
          icon={<DownIcon />}
          label={t("lore.categories.moveDownOf", { name })}
          title={t("lore.categories.moveDown")}
          disabled={isLast}
          onClick={() => lore.move(id, 1)}
        />
      </div>
      {isHidden && count > 0 && <p className="mlv-small">{t("lore.categories.hiddenWithFichas", { count })}</p>}
      {custom && step === "editing" && (
        <CategoryForm
          initial={custom}
          submitLabel={t("lore.categories.save")}
          onSubmit={(input) => {
            const problem = lore.updateCategory(id, input);
            if (!problem) onStep(null);
            return problem;
          }}
          onCancel={() => onStep(null)}
        />
      )}
      {custom && step === "deleting" && (
        <div role="alert" className="mlv-categories__question">
          <p>{t("lore.categories.confirmDelete", { name, count })}</p>
          <div className="mlv-categories__actions">
            <Button
              autoFocus
              onClick={() => {
                lore.removeCategory(id);
                onStep(null);
              }}
            >
              {t("lore.categories.confirmYes")}
            </Button>
            <Button onClick={() => onStep(null)}>{t("lore.categories.cancel")}</Button>
          </div>
        </div>
      )}
    </li>
  );
}
