/*
 * Shows at most one notice about the cloud, chosen from the status in the store: conflicts come
 * first, then a project of another folder, then a full quota. The notice keeps no flag of its own
 * for being dismissed, so it stays until the status changes.
 */
import type { CloudHost } from "@marlevo/core";
import { Notice } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useCloudHost, useCloudStore } from "../../state/cloud";
import { useWorkspace } from "../../state/workspace";
import { useOperation } from "./useOperation";

/** What of the cloud waits for the author, with the way to it. It goes when that is settled. */
export function CloudNoticeBanner() {
  const conflictCount = useCloudStore(({ status }) => status?.sync.conflictCount ?? 0);
  const isFull = useCloudStore(({ status }) => status?.sync.state === "quota-exceeded");
  const isOfOtherFolder = useCloudStore(({ status }) => status?.isOfOtherFolder === true);
  const message = useCloudStore(({ status }) => status?.sync.message);
  const cloud = useCloudHost();
  // What `Notice` calls dismissing is used here as the way to the dialog that settles the matter.
  const { setConflictsOpen, setCloudOpen } = useWorkspace.getState();
  if (conflictCount > 0) {
    return (
      <Notice kind="error" dismissLabel={t("cloud.conflictBannerAction")} onDismiss={() => setConflictsOpen(true)}>
        {t("cloud.conflictBanner", { count: conflictCount })}
      </Notice>
    );
  }
  if (isOfOtherFolder && cloud) return <OtherFolder cloud={cloud} />;
  if (!isFull) return null;
  return (
    <Notice kind="warning" dismissLabel={t("cloud.quotaBannerAction")} onDismiss={() => setCloudOpen(true)}>
      {message || t("cloud.quotaBanner")}
    </Notice>
  );
}

/** The author would write on in a copy, and look in vain for it on the other computers. */
function OtherFolder({ cloud }: { readonly cloud: CloudHost }) {
  // This operation is separate from the dialog's, so a failure to switch off is told in the notice
  // itself.
  const { feedback, run } = useOperation();
  async function leaveOut() {
    useCloudStore.getState().setStatus(await cloud.cloudSetProjectEnabled(false));
    return null;
  }
  // Taking the offer only opens the cloud dialog, where `ProjectSync` asks whether this is the
  // same book.
  return (
    <Notice
      kind="warning"
      offer={{ text: t("cloud.otherFolderSync"), onTake: () => useWorkspace.getState().setCloudOpen(true) }}
      dismissLabel={t("cloud.otherFolderLeave")}
      onDismiss={() => void run(leaveOut, t("cloud.switchFailed"))}
    >
      {feedback?.text ?? t("cloud.otherFolder")}
    </Notice>
  );
}
