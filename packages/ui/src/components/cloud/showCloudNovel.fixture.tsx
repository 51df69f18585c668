/*
 * Puts an opened novel on the screen with the project screens, the cloud dialog and the last-copy
 * dialog, over an in-memory host whose cloud part is scripted. The host and the returned `becomes`
 * share one `status` variable: `cloudStatus` reads it, while `becomes` replaces it and then pushes
 * it to the listeners registered so far.
 */
import type { CloudHost, CloudStatus } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { createMemoryHost } from "../../host/memoryHost";
import type { Novel } from "../../host/novel";
import { ProjectScreens } from "../../screens/frame/ProjectScreens";
import { LastCopyDialog } from "../../screens/LastCopyDialog";
import { attachCloudHost } from "../../state/cloud";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { CloudDialog } from "./CloudDialog";

const SYNCED: CloudStatus = {
  isConfigured: true,
  signedIn: true,
  uid: "autora",
  email: "ana@example.com",
  displayName: "Ana",
  emailVerified: true,
  quota: null,
  projectSyncEnabled: true,
  isOfOtherAccount: false,
  isOfOtherFolder: false,
  sync: { state: "idle", lastSyncedAt: null, pendingCount: 0, conflictCount: 0 },
};

/** For tests: a novel on the screen, and a cloud that answers as it is told. */
export async function showCloudNovel(answers: Partial<CloudHost>, novel?: Novel) {
  let status = SYNCED;
  let tell: (status: CloudStatus) => void = () => {};
  const host = {
    ...createMemoryHost(),
    cloudStatus: async () => status,
    cloudListProjects: async () => [],
    onCloudStatusChange(listener: typeof tell) {
      const tellOthers = tell;
      // Each new listener wraps the earlier ones, so after two registrations a single `tell`
      // reaches the first and then the second.
      tell = (next) => {
        tellOthers(next);
        listener(next);
      };
      return () => {};
    },
    ...answers,
  };
  useWorkspace.setState(createInitialWorkspace());
  const opened = await openNovel(novel, host);
  attachCloudHost(host);
  show(
    <ProjectContext value={opened.controller}>
      <ProjectScreens />
      <CloudDialog />
      <LastCopyDialog />
    </ProjectContext>,
  );

  /** Whatever is not named is as after a sync that went well. */
  function becomes({ sync, ...account }: Partial<Omit<CloudStatus, "sync">> & { sync?: Partial<CloudStatus["sync"]> }) {
    // Built from SYNCED and not from the last status, so nothing carries over: after `becomes({
    // signedIn: false })`, a plain `becomes({})` is signed in again. `sync` is merged apart, so
    // naming one of its fields keeps the others.
    status = { ...SYNCED, ...account, sync: { ...SYNCED.sync, ...sync } };
    tell(status);
    return status;
  }
  return { ...opened, becomes };
}
