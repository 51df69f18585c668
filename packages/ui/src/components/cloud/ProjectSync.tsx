/*
 * Switches the sync of the open project on and off, starts a sync by hand and tells how it went.
 * Each request first lets the project controller settle or open the project as its own book, then
 * calls the cloud, puts the new status into the store and turns it into a feedback. Switching on
 * may first need an answer from the author, about another account or about whether this is the
 * same book.
 */
import type { CloudStatus, SyncResult, SyncSummaryState } from "@marlevo/core";
import { Button, Checkbox } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useCloudStore } from "../../state/cloud";
import { isNamed } from "../../state/project/failure";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { Question } from "../Question";
import type { AccountProps } from "./AccountView";
import { done, type Feedback, failed } from "./useOperation";

/** Whether the open project syncs, how that went, and what it waits for. */
export function ProjectSync({ cloud, account, operation }: AccountProps) {
  const { isBusy, run } = operation;
  const { sync, projectSyncEnabled, isOfOtherAccount, isOfOtherFolder, email } = account;
  const { setStatus } = useCloudStore();
  const { settle, openAsOwnBook } = useController();
  // The question opened by a press or by a refused switch. Agreeing to "otherAccount" can still
  // lead on to "sameBook", because that yes does not claim the book is the same.
  const [asked, ask] = useState<"otherAccount" | "sameBook" | null>(null);
  // No question shows during an operation. A project of another folder brings up "sameBook"
  // without a press, and it returns for as long as the status says so.
  const question = isBusy ? null : (asked ?? (isOfOtherFolder ? "sameBook" : null));
  const isSyncing = sync.state === "syncing";

  // `prepare` must finish before the cloud is asked; saying no to "sameBook" puts `openAsOwnBook`
  // in the place of `settle`. An `UnknownBookError` from the switch is no failure but a reason to
  // ask, hence null as feedback. Other errors go on to `run`.
  function setEnabled(enabled: boolean, isSameBook = false, prepare: () => Promise<unknown> = settle): void {
    ask(null);
    void run(async () => {
      await prepare();
      try {
        const status = await cloud.cloudSetProjectEnabled(enabled, isSameBook);
        setStatus(status);
        return afterSwitch(enabled, status);
      } catch (error) {
        if (!isNamed(error, "UnknownBookError")) throw error;
        ask("sameBook");
        return null;
      }
    }, t("cloud.switchFailed"));
  }

  /** What the author wrote last goes along: they may leave for the other computer right after. */
  async function syncNow(): Promise<Feedback> {
    await settle();
    const result = await cloud.cloudSyncNow();
    // Read after the sync, so that conflicts it has just found are in the feedback.
    const status = await cloud.cloudStatus();
    setStatus(status);
    return afterSync(result, status);
  }

  function seeConflicts(): void {
    const { setCloudOpen, setConflictsOpen } = useWorkspace.getState();
    setCloudOpen(false);
    setConflictsOpen(true);
  }

  // The box follows the status and not the press, so it changes only when the cloud has answered.
  // Switching off never asks about the other account.
  return (
    <>
      <Checkbox
        label={t("cloud.sync")}
        checked={projectSyncEnabled}
        disabled={isBusy}
        onChange={(enabled) => (enabled && isOfOtherAccount ? ask("otherAccount") : setEnabled(enabled))}
      />
      {question === "otherAccount" && (
        <Question
          text={t("cloud.otherAccount", { email: email ?? "" })}
          no={t("cloud.cancel")}
          yes={t("cloud.otherAccountYes")}
          onYes={() => setEnabled(true)}
          onNo={() => ask(null)}
        />
      )}
      {question === "sameBook" && (
        <Question
          text={t("cloud.sameBook")}
          no={t("cloud.sameBookNo")}
          yes={t("cloud.sameBookYes")}
          onYes={() => setEnabled(true, true)}
          onNo={() => setEnabled(true, false, openAsOwnBook)}
        />
      )}
      <SyncState status={account} told={operation.feedback?.text} />
      <div className="mlv-cloud__buttons">
        <Button
          disabled={isBusy || isSyncing || !projectSyncEnabled}
          onClick={() => void run(syncNow, t("cloud.syncFailed"))}
        >
          {t(isSyncing ? "cloud.syncing" : "cloud.syncNow")}
        </Button>
        {sync.conflictCount > 0 && (
          <Button kind="primary" onClick={seeConflicts}>
            {t("cloud.seeConflicts", { count: sync.conflictCount })}
          </Button>
        )}
      </div>
    </>
  );
}

/** Nothing that the dialog has just `told` already. */
function SyncState({ status: { sync }, told }: { readonly status: CloudStatus; readonly told: string | undefined }) {
  const { state, message, lastSyncedAt } = sync;
  // The feedback often repeats the sync's own message; comparing with `told` keeps it from
  // standing in the dialog twice.
  const text = message || (state === "syncing" ? t("cloud.syncingNow") : undefined);
  return (
    <>
      {text && text !== told && (
        <p
          role={isTrouble(state) ? "alert" : "status"}
          className={isTrouble(state) ? "mlv-cloud__trouble" : "mlv-muted"}
        >
          {text}
        </p>
      )}
      {state === "idle" && lastSyncedAt && (
        <p role="status" className="mlv-muted">
          {t("cloud.upToDate", { time: clockTime(lastSyncedAt) })}
        </p>
      )}
    </>
  );
}

function clockTime(time: string): string {
  return new Date(time).toLocaleTimeString("es-AR", { hour: "2-digit", minute: "2-digit" });
}

/**
 * Switching off is reported as done without a look at the state; switching on reports trouble
 * first.
 */
function afterSwitch(enabled: boolean, status: CloudStatus): Feedback {
  if (!enabled) return done(t("cloud.switchedOff"));
  return troubleIn(status) ?? done(t("cloud.switchedOn"));
}

/**
 * Trouble in the status outranks the result, and blocked items outrank the count. The four lists
 * are joined to count them: 2 records pushed and 1 pulled make 3.
 */
function afterSync(result: SyncResult | null, status: CloudStatus): Feedback {
  const trouble = troubleIn(status);
  if (trouble || !result) return trouble ?? done(t("cloud.nothingNew"));
  const { blocked, pushedRecords, pulledRecords, pushedAssets, pulledAssets } = result;
  if (blocked.length > 0) return failed(status.sync.message || t("cloud.blocked", { count: blocked.length }));
  const count = [pushedRecords, pulledRecords, pushedAssets, pulledAssets].flat().length;
  return done(count === 0 ? t("cloud.nothingNew") : t("cloud.updated", { count }));
}

/**
 * A bad state is told before conflicts, so with both the author reads only of the state.
 */
function troubleIn({ sync: { state, message, conflictCount } }: CloudStatus): Feedback | null {
  if (isTrouble(state)) return failed(message || t("cloud.syncIncomplete"));
  return conflictCount > 0 ? failed(t("cloud.conflictsFound", { count: conflictCount })) : null;
}

function isTrouble(state: SyncSummaryState): boolean {
  return state === "error" || state === "offline" || state === "quota-exceeded";
}
