/*
 * Chooses what the cloud dialog shows: the account of somebody signed in, the sign-in form, or
 * only a hint where the cloud is not configured. The operation, its feedback and the typed email
 * live here and are handed down, so they outlast a change between form and account.
 */
import type { CloudHost } from "@marlevo/core";
import { Dialog } from "@marlevo/kit";
import { useEffect, useState } from "react";
import { t } from "../../i18n/t";
import { useCloudHost, useCloudStore } from "../../state/cloud";
import { useWorkspace } from "../../state/workspace";
import { AccountActions, AccountView } from "./AccountView";
import "./CloudDialog.css";
import { FeedbackLine } from "./FeedbackLine";
import { SignInForm } from "./SignInForm";
import { useOperation } from "./useOperation";

/** The author's account, and what of their work is in the cloud. It goes on with what was asked while it is closed. */
export function CloudDialog() {
  const cloud = useCloudHost();
  return cloud && <OfCloud cloud={cloud} />;
}

function OfCloud({ cloud }: { readonly cloud: CloudHost }) {
  const { cloudOpen, setCloudOpen } = useWorkspace();
  const { status, setStatus } = useCloudStore();
  const operation = useOperation();
  const [email, setEmail] = useState("");

  // Asks anew at each opening, since the status may have changed meanwhile.
  useEffect(() => {
    if (cloudOpen) cloud.cloudStatus().then(setStatus, () => {}); // the last one known stays
  }, [cloud, cloudOpen, setStatus]);

  // This has to stay below the hooks: the component remains mounted while closed, which keeps the
  // operation and the email.
  if (!cloudOpen) return null;

  function close(): void {
    operation.tell(null);
    setCloudOpen(false);
  }

  // A status not yet known counts as configured, so the form shows while the first answer is
  // awaited.
  const isConfigured = status?.isConfigured !== false;
  const account = status?.signedIn ? status : null;
  return (
    <Dialog
      title={t("cloud.title")}
      hint={
        <>
          {!isConfigured ? t("cloud.notConfigured") : !account && t("cloud.signInHint")}
          <FeedbackLine feedback={operation.feedback} />
        </>
      }
      className="mlv-cloud"
      closeText={t("cloud.close")}
      onClose={close}
      actions={account && <AccountActions cloud={cloud} account={account} operation={operation} />}
    >
      {account ? (
        <AccountView cloud={cloud} account={account} operation={operation} onClose={close} />
      ) : (
        isConfigured && <SignInForm cloud={cloud} email={email} onEmail={setEmail} operation={operation} />
      )}
    </Dialog>
  );
}
