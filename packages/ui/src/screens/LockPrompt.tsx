/*
 * Asks the author whether to open a project that another device holds. The dialog is there as long
 * as the project state has a lock prompt with an owner, and the controller carries out the answer.
 * Closing the dialog counts as declining, which is also the primary button.
 */
import { Button, Dialog } from "@marlevo/kit";
import { formatWhen } from "../i18n/formatWhen";
import { t } from "../i18n/t";
import { useController, useProject } from "../state/useProject";

/** Asks before a project that another device has open is taken from it. */
export function LockPrompt() {
  const { cancelTakeOver, confirmTakeOver } = useController();
  const owner = useProject((state) => state.lockPrompt?.owner);
  return (
    owner && (
      <Dialog
        alert
        width={440}
        title={t("lock.title")}
        onClose={cancelTakeOver}
        actions={
          <>
            <Button kind="primary" onClick={cancelTakeOver}>
              {t("lock.cancel")}
            </Button>
            <Button onClick={() => void confirmTakeOver()}>{t("lock.force")}</Button>
          </>
        }
      >
        <p>{t("lock.body", { device: owner.deviceName, time: formatWhen(owner.heartbeatAt) })}</p>
      </Dialog>
    )
  );
}
