/*
 * Shows and changes the backup settings inside the security dialog. Without a folder there is an
 * alert and a button to choose one; with a folder come the links, the frequency fields and the
 * button that copies at once. The parts read the shared `backup` state and send changes through
 * the controller's `security`, so what they show follows the state and not an answer to the click.
 * `FailedHere` stands below both cases, because choosing a folder can fail in either.
 */
import type { BackupRunStatus, BackupSettings } from "@marlevo/core";
import {
  Button,
  DialogBlock,
  Failure,
  Field,
  Links,
  Select,
  TextInput,
  takeFreeKeyboard,
  useDraft,
} from "@marlevo/kit";
import { useState } from "react";
import { formatWhen } from "../../i18n/formatWhen";
import { listNames } from "../../i18n/listNames";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

/** In minutes. */
const INTERVALS = [15, 30, 60, 120, 360];

/** Where copies of the whole project go, how often, and the way back from them. */
export function BackupBlock({ onRecover }: { readonly onRecover: () => void }) {
  const { security } = useController();
  const backup = useProject((state) => state.backup);
  const settings = backup?.settings;
  return (
    <DialogBlock title={t("security.backupTitle")} className="mlv-backup">
      <p className="mlv-muted">{t("security.backupBody")}</p>
      {settings?.folder ? (
        <>
          <p>
            {t("security.folder")} <b className="mlv-heading">{settings.folder}</b>
          </p>
          <Links>
            <Button kind="link" onClick={() => void security.chooseFolder()}>
              {t("security.changeFolder")}
            </Button>
            <Button kind="link" onClick={() => void security.reveal("backups")}>
              {t("security.showBackups")}
            </Button>
            <Button kind="link" onClick={onRecover}>
              {t("recover.open")}
            </Button>
            <Button kind="link" onClick={() => void security.clearFolder()}>
              {t("security.stop")}
            </Button>
          </Links>
          <Frequency settings={settings} />
          <CopyNow />
        </>
      ) : (
        <>
          <p role="alert" className="mlv-heading">
            {t(backup?.isFolderLost ? "notice.backupFolderLost" : "security.notSet")}
          </p>
          <Button ref={takeFreeKeyboard} kind="primary" onClick={() => void security.chooseFolder()}>
            {t("security.chooseFolder")}
          </Button>
        </>
      )}
      <FailedHere />
    </DialogBlock>
  );
}

/** The notice that tells the whole window lies behind the dialog. */
function FailedHere() {
  const notice = useProject((state) => state.notice);
  // Other notices are left out here, since they do not come from what this block does. Without a
  // notice the comparison is false and React draws nothing.
  const isFromHere = notice?.key === "notice.backupFailed" || notice?.key === "notice.revealFailed";
  return isFromHere && <Failure>{t(notice.key, notice.values)}</Failure>;
}

function Frequency({ settings: { intervalMinutes, keep } }: { readonly settings: BackupSettings }) {
  const { security } = useController();
  // The saved interval may not be among the offered ones, and the select needs an option for its
  // value. With 45 the list becomes 15, 30, 45, 60, 120, 360; with 30 the set keeps it single. The
  // comparison by number is needed because a plain `sort` compares as text and would put 120
  // before 15.
  const intervals = [...new Set([...INTERVALS, intervalMinutes])].sort((a, b) => a - b);
  const kept = useDraft<HTMLInputElement>(
    String(keep),
    (text) => {
      // `Number("")` is 0 and text that is no number gives NaN; both fail the comparison below, so
      // nothing is sent and the saved count stays.
      const count = Number(text);
      if (count >= 1) void security.setOptions({ keep: count }); // an emptied field must not remove the old copies
    },
    "whole",
  );
  return (
    <div className="mlv-backup__pair">
      <Select
        label={t("security.every")}
        value={intervalMinutes}
        options={intervals.map((value) => ({ value, text: t("security.minutes", { count: value }) }))}
        onChange={(minutes) => void security.setOptions({ intervalMinutes: minutes })}
      />
      <Field label={t("security.keep")}>
        <TextInput type="number" min={1} max={200} {...kept} />
      </Field>
    </div>
  );
}

function CopyNow() {
  const { security } = useController();
  const backup = useProject((state) => state.backup);
  const [isAsked, setAsked] = useState(false);
  // The local flag covers the time from the click until `backupNow` settles, even if the state
  // does not yet tell of a run. The shared flag covers runs that this button did not start. Either
  // one disables the button.
  const isRunning = isAsked || backup?.running === true;

  async function run(): Promise<void> {
    setAsked(true);
    await security.backupNow();
    setAsked(false);
  }

  return (
    <div className="mlv-backup__now">
      {/* The other button, which comes when the copy is made, takes the keyboard back. */}
      <Button
        key={String(isRunning)}
        ref={takeFreeKeyboard}
        kind="primary"
        disabled={isRunning}
        onClick={() => void run()}
      >
        {t(isRunning ? "security.backingUp" : "security.backupNow")}
      </Button>
      <LastCopy last={backup?.last ?? null} />
    </div>
  );
}

function LastCopy({ last }: { readonly last: BackupRunStatus | null }) {
  if (!last) return <p className="mlv-muted">{t("security.noneYet")}</p>;
  const when = formatWhen(last.at);
  if (!last.ok) {
    return (
      <p role="status" className="mlv-backup__failed">
        {t("security.lastFailed", { when, message: last.error })}
      </p>
    );
  }
  // The list may be absent from a run that went well; it then counts as empty, and the sentence
  // about files left out is not added.
  const { leftBehind = [] } = last;
  return (
    <p role="status" className="mlv-muted">
      {t("security.lastOk", { when })}
      {leftBehind.length > 0 && ` ${t("security.lastWithout", { files: listNames(leftBehind) })}`}
    </p>
  );
}
