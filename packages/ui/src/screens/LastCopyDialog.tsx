import { Dialog } from "@marlevo/kit";
import { t } from "../i18n/t";
import { useCloudStore } from "../state/cloud";
import { useProject } from "../state/useProject";

/** Lies over everything while a project closes to a slow cloud, a file that is still being made or a slow disk: a window that looked alive would swallow what is typed. */
export function LastCopyDialog() {
  const isMakingLastCopy = useProject((state) => state.isMakingLastCopy);
  const isPrinting = useProject((state) => state.isPrinting);
  const isSyncing = useCloudStore(({ status }) => status?.sync.state === "syncing");
  return (
    isMakingLastCopy && (
      <Dialog alert width={440} title={t("lastCopy.title")}>
        <p>{t(isSyncing ? "lastCopy.cloud" : isPrinting ? "lastCopy.print" : "lastCopy.body")}</p>
      </Dialog>
    )
  );
}
