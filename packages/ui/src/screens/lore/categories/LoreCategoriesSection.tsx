import { isHidden, LORE_TOOL_IDS, loreTemplates, normalizeLoreSettings } from "@marlevo/core";
import { Button, Checkbox, MarginPage, MarginSection, Screen, ScreenHead } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { usePageKeyboard } from "../usePageKeyboard";
import { CategoryForm } from "./CategoryForm";
import { KindRow, type RowStep } from "./KindRow";
import "./LoreCategoriesSection.css";
import { ShareSection } from "./ShareSection";

/** Where the author arranges the lore: kinds of their own, and what the menu shows in which order. */
export function LoreCategoriesSection() {
  const { lore: operations } = useController();
  const lore = useProject((state) => state.manifest?.lore);
  const [created, setCreated] = useState("");
  const [step, setStep] = useState<RowStep | null>(null);
  const page = usePageKeyboard();
  const templates = loreTemplates(lore);

  return (
    <Screen ref={page} aria-label={t("lore.categories.title")}>
      <ScreenHead title={t("lore.categories.title")} />
      <p className="mlv-categories__intro mlv-muted">{t("lore.categories.intro")}</p>
      <MarginPage className="mlv-categories">
        <MarginSection title={t("lore.categories.newTitle")}>
          <CategoryForm
            submitLabel={t("lore.categories.create")}
            onSubmit={(input) => {
              const problem = operations.addCategory(input);
              setCreated(problem ? "" : input.name.trim());
              return problem;
            }}
          />
          {created && <p role="status">{t("lore.categories.created", { name: created })}</p>}
        </MarginSection>
        <MarginSection title={t("lore.categories.kindsTitle")}>
          <ul aria-label={t("lore.categories.kindsTitle")} className="mlv-categories__list">
            {templates.map((template, place) => (
              <KindRow
                key={template.id}
                template={template}
                custom={normalizeLoreSettings(lore).custom.find(({ id }) => id === template.id)}
                isHidden={isHidden(lore, template.id)}
                isFirst={place === 0}
                isLast={place === templates.length - 1}
                step={step?.id === template.id ? step.doing : null}
                onStep={setStep}
              />
            ))}
          </ul>
        </MarginSection>
        <MarginSection title={t("lore.categories.toolsTitle")}>
          <ul aria-label={t("lore.categories.toolsTitle")} className="mlv-categories__list">
            {LORE_TOOL_IDS.map((id) => (
              <li key={id}>
                <Checkbox
                  label={t(`lore.sections.${id}`)}
                  aria-label={t("lore.categories.show", { name: t(`lore.sections.${id}`) })}
                  checked={!isHidden(lore, id)}
                  onChange={(isShown) => operations.setHidden(id, !isShown)}
                />
              </li>
            ))}
          </ul>
          <div className="mlv-categories__actions">
            <Button title={t("lore.categories.hideUnusedHint")} onClick={operations.hideUnused}>
              {t("lore.categories.hideUnused")}
            </Button>
            <Button onClick={operations.showAll}>{t("lore.categories.showAll")}</Button>
          </div>
          <p className="mlv-small">{t("lore.categories.hiddenHint")}</p>
        </MarginSection>
        <ShareSection />
      </MarginPage>
    </Screen>
  );
}
