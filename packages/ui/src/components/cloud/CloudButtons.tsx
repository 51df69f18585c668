/*
 * Draws the buttons that lead to the cloud dialogs, from the header of a project and from the home
 * screen. Without a cloud host they draw nothing. Their words come from the status in the cloud
 * store, and a press only sets a flag in the workspace store that opens a dialog.
 */
import type { CloudStatus } from "@marlevo/core";
import { classes, IconButton } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useCloudHost, useCloudStore } from "../../state/cloud";
import { useWorkspace } from "../../state/workspace";
import "./CloudButtons.css";

/** For the header of an open project: how its sync stands, and the showcase. */
export function CloudButtons() {
  const cloud = useCloudHost();
  return (
    cloud && (
      <>
        <IconButton hint={t("miradela.buttonHint")} onClick={() => useWorkspace.getState().setMiradelaOpen(true)}>
          {t("miradela.button")}
        </IconButton>
        <SyncButton />
      </>
    )
  );
}

function SyncButton() {
  // Before the first status is known this is null, and each selector here has a value for that
  // case.
  const text = useCloudStore(({ status }) => textFor(status));
  const message = useCloudStore(({ status }) => status?.sync.message);
  const hasConflicts = useCloudStore(({ status }) => (status?.sync.conflictCount ?? 0) > 0);
  const isSynced = useCloudStore(({ status }) => status?.projectSyncEnabled === true);
  const { setConflictsOpen, setCloudOpen } = useWorkspace.getState();
  // Open conflicts change the way: the press then leads straight to them and not to the account.
  return (
    <IconButton
      className={classes("mlv-sync", isSynced && "mlv-sync--on", hasConflicts && "mlv-sync--conflicts")}
      hint={message || t("cloud.buttonHint")}
      onClick={() => (hasConflicts ? setConflictsOpen(true) : setCloudOpen(true))}
    >
      <span className="mlv-cut">{text}</span>
    </IconButton>
  );
}

/** Something about the sync waits for the author. */
export function cloudNeedsAuthor({ sync }: CloudStatus): boolean {
  // Being offline does not count here, though the button has a text for it.
  return sync.conflictCount > 0 || sync.state === "error" || sync.state === "quota-exceeded";
}

/**
 * The order decides: with 2 conflicts during a sync the button tells of the conflicts. Somebody
 * signed in whose project does not sync gets the same plain text as somebody signed out.
 */
function textFor(status: CloudStatus | null): string {
  if (!status) return t("cloud.button");
  const { signedIn, projectSyncEnabled, sync } = status;
  if (sync.conflictCount > 0) return t("cloud.buttonConflicts", { count: sync.conflictCount });
  if (sync.state === "syncing") return sync.message || t("cloud.syncing");
  if (sync.state === "offline") return t("cloud.buttonOffline");
  if (sync.state === "error" || sync.state === "quota-exceeded") return t("cloud.buttonTrouble");
  return t(signedIn && projectSyncEnabled ? "cloud.buttonSynced" : "cloud.button");
}

/** For the home screen, where no project is open. */
export function AccountButton() {
  const cloud = useCloudHost();
  const status = useCloudStore((state) => state.status);
  const name = status?.displayName || status?.email || t("cloud.homeNoName");
  return (
    cloud && (
      <IconButton onClick={() => useWorkspace.getState().setCloudOpen(true)}>
        {status?.signedIn ? t("cloud.homeSignedIn", { name }) : t("cloud.homeButton")}
      </IconButton>
    )
  );
}
