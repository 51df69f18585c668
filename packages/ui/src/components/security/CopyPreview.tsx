/*
 * Shows one scene of a copy and lets the author restore it in place or bring it in as a new scene.
 * The record is loaded from the copy first; for a changed scene it is also compared with today's
 * text, and both ways back use that same loaded record. `step` says which buttons stand there,
 * while `outcome` tells how bringing it in as new ended. A restore that worked is reported to the
 * parent through `onRestored`.
 */
import { type CopyScene, contentPlainText, cutTo, diffContent, EMPTY_DOCUMENT } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useAnswer } from "../../state/useAnswer";
import { useController } from "../../state/useProject";
import { DiffView } from "../versions/DiffView";

export interface CopyPreviewProps {
  readonly copy: string;
  readonly scene: CopyScene;
  readonly onRestored: () => void;
}

const PREVIEW_LENGTH = 3000;

/** What a scene of a copy would bring back, and the two ways to do so. */
export function CopyPreview({ copy, scene, onRestored }: CopyPreviewProps) {
  const { nodeId, title, status } = scene;
  const { host, restoreSceneFromCopy, recoverSceneAsNew } = useController();
  const [step, setStep] = useState<"reading" | "asking" | "declined" | "working">("reading");
  const [outcome, setOutcome] = useState<"none" | "new" | "failed">("none");
  const answer = useAnswer(nodeId, async () => {
    const record = await host.loadCopyScene(copy, nodeId);
    // Without a change there is nothing to compare: a missing scene shows its plain text instead,
    // and an unchanged one just a note.
    if (status !== "changed") return { record, diff: null };
    const today = await host.loadDocument(nodeId).catch(() => null); // damaged beyond reading, it is what has to be rescued
    // Today's text goes first and the copy second, so the difference reads as what restoring would
    // do. If today has "Nadie subía ya" and the copy "Nadie subía ya al faro.", two words come
    // back. Against the empty document, all the text of the copy counts as coming back.
    return { record, diff: diffContent(today?.content ?? EMPTY_DOCUMENT, record.content) };
  });

  if (!answer) return <p role="status">{t("recover.loading")}</p>;
  if ("failure" in answer) return <p role="alert">{t("versions.compareFailed")}</p>;
  const { record, diff } = answer.value;

  async function restore(): Promise<void> {
    setStep("working");
    // Clears the message of an earlier attempt to bring the scene in as new, which would otherwise
    // stand beside the restore.
    setOutcome("none");
    const isDone = await restoreSceneFromCopy(nodeId, record);
    setStep("reading");
    // A restore that did not succeed leaves the preview open, with the restore button there to try
    // again.
    if (isDone) onRestored();
  }

  async function bring(): Promise<void> {
    setStep("working");
    const id = await recoverSceneAsNew(title, record);
    setStep("reading");
    // A null id means that no scene was made. The preview stays open in both cases, since the
    // scene in its old place is still as it was.
    setOutcome(id === null ? "failed" : "new");
  }

  return (
    <>
      <h3 className="mlv-name">{title}</h3>
      {status === "same" && <p role="status">{t("recover.sameNote")}</p>}
      {status === "missing" && (
        <>
          <p className="mlv-small">{t("recover.missingNote")}</p>
          <p className="mlv-own mlv-recover__text">{cutTo(contentPlainText(record.content), PREVIEW_LENGTH)}</p>
        </>
      )}
      {diff && <DiffView diff={{ value: diff }} words="recover" />}
      <div className="mlv-recover__actions">
        {step === "asking" ? (
          <fieldset aria-label={t("recover.restoreConfirm", { title })}>
            <p>{t("recover.restoreConfirm", { title })}</p>
            <Button kind="primary" autoFocus onClick={() => void restore()}>
              {t("recover.restoreYes")}
            </Button>
            <Button onClick={() => setStep("declined")}>{t("recover.cancel")}</Button>
          </fieldset>
        ) : (
          <>
            {status === "changed" && (
              <Button
                autoFocus={step === "declined"} // the question that had the keyboard is gone
                disabled={step === "working"}
                onClick={() => setStep("asking")}
              >
                {t("recover.restore")}
              </Button>
            )}
            <Button disabled={step === "working"} onClick={() => void bring()}>
              {t("recover.asNew")}
            </Button>
          </>
        )}
        {outcome === "new" && <p role="status">{t("recover.doneNew")}</p>}
        {outcome === "failed" && <p role="alert">{t("recover.failed", { message: title })}</p>}
      </div>
    </>
  );
}
