/*
 * Leads through a replacement in one dialog, driven by the replacer state of the project. Without
 * that state nothing is shown; with it the form comes first, and the report takes its place as
 * soon as there is a result. The dialog itself changes no text: its main button calls the
 * controller's `apply`.
 */
import { Button, classes, Dialog } from "@marlevo/kit";
import { forgetReachedSpot } from "../../editor/returnSpot";
import { t } from "../../i18n/t";
import type { ReplacerState } from "../../state/projectState";
import { useController, useProject } from "../../state/useProject";
import "./ReplaceDialog.css";
import { ReplaceForm } from "./ReplaceForm";
import { ReplaceReport } from "./ReplaceReport";

/** Replaces a text in the whole book: first it shows where it stands, then it changes the scenes that are still ticked. */
export function ReplaceDialog() {
  const controller = useController();
  const replacer = useProject((state) => state.replacer);
  // The hooks have to stay above this return, because React needs the same ones at each render.
  if (!replacer) return null;

  const { request, result, step } = replacer;
  // Cancelling, closing the form and closing the report all come through here, so the reached spot
  // is forgotten in each case.
  function close(): void {
    controller.replacer.close();
    forgetReachedSpot(controller);
  }

  if (result) {
    // The focus moves to this button when the report replaces the form, so Enter closes the
    // dialog.
    const closeButton = (
      <Button key="close" autoFocus onClick={close}>
        {t("replace.close")}
      </Button>
    );
    return (
      <Dialog title={t("replace.title")} className="mlv-replace" onClose={close} actions={closeButton}>
        <ReplaceReport result={result} />
      </Dialog>
    );
  }

  // Until the run is over the dialog has no way out: both buttons are disabled and onClose is
  // withheld.
  const isRunning = step === "running";
  const count = includedTotal(replacer);
  return (
    <Dialog
      title={t("replace.title")}
      className={classes("mlv-replace", request.find !== "" && "mlv-replace--searching")}
      onClose={isRunning ? undefined : close}
      actions={
        <>
          <Button disabled={isRunning} onClick={close}>
            {t("replace.cancel")}
          </Button>
          <Button kind="primary" disabled={isRunning || count === 0} onClick={controller.replacer.apply}>
            {isRunning ? t("replace.running") : t("replace.apply", { count })}
          </Button>
        </>
      }
    >
      <ReplaceForm replacer={replacer} />
    </Dialog>
  );
}

function includedTotal({ preview, excluded }: ReplacerState): number {
  // Without a preview the total is 0, which disables the main button. Scenes with 2 and 1 matches
  // give 2 when the second is left out.
  const included = preview?.scenes.filter(({ nodeId }) => !excluded.has(nodeId)) ?? [];
  return included.reduce((sum, { count }) => sum + count, 0);
}
