/*
 * Draws the split plan that the project state holds and keeps nothing of its own. Without a plan
 * it draws nothing, and both closing and confirming are left to the controller.
 */
import { Button, Dialog } from "@marlevo/kit";
import { useRef } from "react";
import { wordsLabel } from "../../i18n/countTexts";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import "./SplitDialog.css";

/** Shows the chapters that the open scene would become. */
export function SplitDialog() {
  const { cancelSplit, confirmSplit } = useController();
  // A section whose title is null is shown with the preamble label, and it counts in the number of
  // the intro like the others.
  const plan = useProject((state) => state.splitPlan);
  // Given to the dialog as its initial focus, so the keyboard starts on the confirming button.
  const mainButton = useRef<HTMLButtonElement>(null);
  // Stays below the hooks, which React needs to run in the same order on every render, with or
  // without a plan.
  if (!plan) return null;
  return (
    <Dialog
      title={t("split.title")}
      initialFocus={mainButton}
      onClose={cancelSplit}
      actions={
        <>
          <Button onClick={cancelSplit}>{t("split.cancel")}</Button>
          <Button ref={mainButton} kind="primary" onClick={() => void confirmSplit()}>
            {t("split.confirm")}
          </Button>
        </>
      }
    >
      <p>{t("split.intro", { count: plan.sections.length })}</p>
      <ol className="mlv-chapters">
        {plan.sections.map(({ title, words }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes while it shows
          <li key={place}>
            {title === null ? (
              <span className="mlv-to-come">{t("split.preamble")}</span>
            ) : (
              <strong className="mlv-own mlv-cut" title={title}>
                {title}
              </strong>
            )}
            <span className="mlv-small">{wordsLabel(words)}</span>
          </li>
        ))}
      </ol>
      <p className="mlv-small">{t("split.safety")}</p>
    </Dialog>
  );
}
