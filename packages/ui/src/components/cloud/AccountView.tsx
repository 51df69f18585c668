/*
 * Shows a signed-in author who they are, how full their cloud space is, how the open project syncs
 * and which projects are stored. Requests to the cloud go through the shared `run`, with a text
 * for the case of failure, and end in a feedback or null. A fresh status goes into the cloud
 * store, from which the dialog passes it down again as `account`, so the parts here keep no copy
 * of it.
 */
import {
  ACCOUNT_LIMITS,
  type CloudHost,
  type CloudQuota,
  type CloudStatus,
  evaluateQuotaUsage,
  formatSize,
} from "@marlevo/core";
import { Button, DialogBlock, ProgressBar } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useCloudStore } from "../../state/cloud";
import { useProject } from "../../state/useProject";
import { Question } from "../Question";
import { ProjectSync } from "./ProjectSync";
import { StoredProjects } from "./StoredProjects";
import { done, failed, type Operation } from "./useOperation";

export interface AccountProps {
  readonly cloud: CloudHost;
  /** With somebody signed in. */
  readonly account: CloudStatus;
  /**
   * One operation for all parts of the dialog: while it is busy, the buttons here that send a
   * request are disabled, whichever part began it.
   */
  readonly operation: Operation;
}

/**
 * The rest object `account` holds `cloud`, `account` and `operation` together, ready to be spread
 * into each section.
 */
export function AccountView({ onClose, ...account }: AccountProps & { readonly onClose: () => void }) {
  const hasProject = useProject((state) => state.manifest !== null);
  return (
    <>
      <Identity {...account} />
      <DialogBlock aria-label={t("cloud.project")}>
        {hasProject ? <ProjectSync {...account} /> : <p className="mlv-muted">{t("cloud.noProject")}</p>}
      </DialogBlock>
      <StoredProjects {...account} onOpened={onClose} />
    </>
  );
}

function Identity({ cloud, account, operation }: AccountProps) {
  // An empty display name falls back to the email as well, which then stands twice on the line.
  const { displayName, email, emailVerified, quota } = account;
  return (
    <DialogBlock aria-label={t("cloud.account")}>
      <p className="mlv-cloud__name">
        <b className="mlv-heading">{displayName || email}</b> ({email})
      </p>
      {!emailVerified && <Verification cloud={cloud} operation={operation} />}
      {quota && <Usage quota={quota} />}
    </DialogBlock>
  );
}

function Verification({ cloud, operation: { isBusy, run } }: Omit<AccountProps, "account">) {
  const resend = async () => {
    await cloud.cloudResendVerification();
    return done(t("cloud.resent"));
  };
  // A verified answer in the store takes this section off the page; the feedback outlives it
  // because the operation belongs to the dialog.
  const check = async () => {
    const status = await cloud.cloudRefreshAccount();
    useCloudStore.getState().setStatus(status);
    return status.emailVerified ? done(t("cloud.verified")) : failed(t("cloud.stillUnverified"));
  };
  return (
    <>
      <p role="alert" className="mlv-heading">
        {t("cloud.unverified")}
      </p>
      <div className="mlv-cloud__buttons">
        <Button disabled={isBusy} onClick={() => void run(resend, t("cloud.resendFailed"))}>
          {t("cloud.resend")}
        </Button>
        <Button kind="primary" disabled={isBusy} onClick={() => void run(check, t("cloud.checkFailed"))}>
          {t("cloud.checkVerified")}
        </Button>
      </div>
    </>
  );
}

function Usage({ quota }: { readonly quota: CloudQuota }) {
  // The bar gets whole percents: a ratio of 0.426 becomes 43 of 100.
  const { ratio, maxBytes } = evaluateQuotaUsage(quota);
  return (
    <ProgressBar
      label={t("cloud.space")}
      value={Math.round(ratio * 100)}
      max={100}
      text={t("cloud.usage", {
        used: formatSize(quota.usedBytes),
        max: formatSize(maxBytes),
        projects: quota.syncedProjectCount,
        maxProjects: ACCOUNT_LIMITS.maxSyncedProjects,
      })}
    />
  );
}

/** For the foot of the dialog. */
export function AccountActions({ cloud, account: { email }, operation: { isBusy, run } }: AccountProps) {
  // The first press only asks; the mail is requested after a yes. Meanwhile the question stands in
  // place of both buttons, signing out included.
  const [isAsking, setAsking] = useState(false);
  const resetPassword = async (address: string) => {
    await cloud.cloudSendPasswordReset(address);
    return done(t("cloud.resetSentTo", { email: address }));
  };
  function sendReset(): void {
    setAsking(false);
    if (email) void run(() => resetPassword(email), t("cloud.resetLinkFailed"));
  }
  // The status that comes back replaces the one in the store; once it is no longer signed in, the
  // dialog shows the sign-in form, so no feedback is needed.
  const signOut = async () => {
    useCloudStore.getState().setStatus(await cloud.cloudSignOut());
    return null;
  };
  if (isAsking) {
    return (
      <Question
        text={t("cloud.resetQuestion", { email: email ?? "" })}
        no={t("cloud.cancel")}
        yes={t("cloud.resetYes")}
        onYes={sendReset}
        onNo={() => setAsking(false)}
      />
    );
  }
  return (
    <>
      {email && (
        <Button kind="link" disabled={isBusy} onClick={() => setAsking(true)}>
          {t("cloud.resetPassword")}
        </Button>
      )}
      <Button kind="link" disabled={isBusy} onClick={() => void run(signOut, t("cloud.signOutFailed"))}>
        {t("cloud.signOut")}
      </Button>
    </>
  );
}
