import { Notice } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useCloudStore } from "../../state/cloud";
import { useWorkspace } from "../../state/workspace";

/** What of the cloud waits for the author, with the way to it. It goes when that is settled. */
export function CloudNoticeBanner() {
  const conflictCount = useCloudStore(({ status }) => status?.sync.conflictCount ?? 0);
  const isFull = useCloudStore(({ status }) => status?.sync.state === "quota-exceeded");
  const message = useCloudStore(({ status }) => status?.sync.message);
  const { setConflictsOpen, setCloudOpen } = useWorkspace.getState();
  if (conflictCount > 0) {
    return (
      <Notice kind="error" dismissLabel={t("cloud.conflictBannerAction")} onDismiss={() => setConflictsOpen(true)}>
        {t("cloud.conflictBanner", { count: conflictCount })}
      </Notice>
    );
  }
  if (!isFull) return null;
  return (
    <Notice kind="warning" dismissLabel={t("cloud.quotaBannerAction")} onDismiss={() => setCloudOpen(true)}>
      {message || t("cloud.quotaBanner")}
    </Notice>
  );
}
