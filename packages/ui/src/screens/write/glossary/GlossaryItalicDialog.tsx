/*
 * Finds the glossary words that are not yet in italics, lets the author leave some out and applies
 * the rest. A preview is loaded on mount; its terms minus those left out give both the number on
 * the button and the ids sent to apply. One step value decides what the dialog shows and whether
 * it can be closed. The final report is built from the result of apply, not from the preview.
 */
import { type GlossaryItalicPreview, type GlossaryItalicTerm, type ReplaceResult, reasonOf } from "@marlevo/core";
import { Button, Checkbox, Dialog } from "@marlevo/kit";
import { useEffect, useState } from "react";
import { SkippedScenes } from "../../../components/replace/ReplaceReport";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import "./GlossaryItalicDialog.css";

export interface GlossaryItalicDialogProps {
  readonly onClose: () => void;
}

/**
 * Just one step holds at a time, and the message or the result exists only in the step that needs
 * it. Choices and preview live outside it, so they outlast a failure.
 */
type Step =
  | { readonly name: "loading" | "running" | "edit" }
  | { readonly name: "failed"; readonly message: string }
  | { readonly name: "done"; readonly result: ReplaceResult };

/** Sets the words of the glossary in italics where the author wrote them before they were in it. */
export function GlossaryItalicDialog({ onClose }: GlossaryItalicDialogProps) {
  const { glossaryItalic } = useController();
  const [step, setStep] = useState<Step>({ name: "loading" });
  const [preview, setPreview] = useState<GlossaryItalicPreview | null>(null);
  // Keeps what is excluded rather than what is chosen, so that a fresh preview starts with all its
  // words ticked without any setup.
  const [leftOut, setLeftOut] = useState<ReadonlySet<string>>(new Set());
  const chosen = preview?.terms.filter(({ entryId }) => !leftOut.has(entryId)) ?? [];
  // Counts places, not words: with Ardemar found once and faro twice it is 3, and 2 when Ardemar
  // is left out. Before the preview has come it is 0, which keeps the apply button disabled.
  const count = chosen.reduce((sum, term) => sum + term.count, 0);
  const isRunning = step.name === "running";

  // Both outcomes are handled in the one then: a failed load leaves preview null, so the message
  // shows and nothing can be applied.
  useEffect(() => {
    glossaryItalic.preview().then(
      (found) => {
        setPreview(found);
        setStep({ name: "edit" });
      },
      (error) => setStep({ name: "failed", message: reasonOf(error) }),
    );
  }, [glossaryItalic]);

  async function apply(): Promise<void> {
    if (!preview) return;
    // Set before the first await, because this step is what disables the buttons and the list and
    // takes the dialog's onClose away while scenes are being changed.
    setStep({ name: "running" });
    try {
      const entryIds = chosen.map(({ entryId }) => entryId);
      // All scenes of the preview are handed over, including one whose words were all left out;
      // the entry ids are what narrows the work.
      const nodeIds = preview.scenes.map(({ nodeId }) => nodeId);
      setStep({ name: "done", result: await glossaryItalic.apply(entryIds, nodeIds) });
    } catch (error) {
      // The preview and the choices are still there after a failed run, so the apply button
      // becomes active again and the same selection can be tried once more.
      setStep({ name: "failed", message: reasonOf(error) });
    }
  }

  if (step.name === "done") {
    // The buttons of the earlier steps are gone by now, so the new one takes the focus and Enter
    // closes the dialog.
    const closeButton = (
      <Button key="close" autoFocus onClick={onClose}>
        {t("glossary.italic.close")}
      </Button>
    );
    return (
      <Dialog title={t("glossary.italic.title")} onClose={onClose} actions={closeButton}>
        <Report result={step.result} />
      </Dialog>
    );
  }

  return (
    <Dialog
      title={t("glossary.italic.title")}
      onClose={isRunning ? undefined : onClose}
      actions={
        <>
          <Button disabled={isRunning} onClick={onClose}>
            {t("glossary.italic.cancel")}
          </Button>
          <Button kind="primary" disabled={isRunning || count === 0} onClick={() => void apply()}>
            {isRunning ? t("glossary.italic.running") : t("glossary.italic.apply", { count })}
          </Button>
        </>
      }
    >
      <p>{t("glossary.italic.intro")}</p>
      <div aria-live="polite">
        {step.name === "failed" ? (
          <p>{t("glossary.italic.failed", { message: step.message })}</p>
        ) : preview ? (
          <Found preview={preview} leftOut={leftOut} onLeaveOut={setLeftOut} disabled={isRunning} />
        ) : (
          <p className="mlv-to-come">{t("glossary.italic.loading")}</p>
        )}
      </div>
      <p className="mlv-small">{t("glossary.italic.safety")}</p>
    </Dialog>
  );
}

interface FoundProps {
  readonly preview: GlossaryItalicPreview;
  readonly leftOut: ReadonlySet<string>;
  readonly onLeaveOut: (ids: ReadonlySet<string>) => void;
  readonly disabled: boolean;
}

function Found({ preview: { total, scenes, terms }, leftOut, onLeaveOut, disabled }: FoundProps) {
  if (terms.length === 0) return <p className="mlv-to-come">{t("glossary.italic.none")}</p>;

  // Serves a whole category and a single word alike. With a left out of the group a and b,
  // unticking the group leaves out both, and ticking it brings both back. Each call makes a new
  // set, which React needs to notice the change.
  function choose(group: readonly GlossaryItalicTerm[], isChosen: boolean): void {
    const ids = new Set(group.map(({ entryId }) => entryId));
    onLeaveOut(isChosen ? leftOut.difference(ids) : leftOut.union(ids));
  }

  // Categories come in the order in which they first occur among the terms. Words without one
  // share the empty key, and a label is put in its place for display alone.
  const groups = Map.groupBy(terms, ({ category }) => category);
  return (
    <fieldset disabled={disabled}>
      <p>{t("glossary.italic.summary", { count: total, scenes: scenes.length })}</p>
      {[...groups].map(([category, group]) => {
        const name = category || t("glossary.italic.noCategory");
        return (
          <div key={category}>
            <Checkbox
              aria-label={t("glossary.italic.group", { name })}
              label={<b className="mlv-heading">{name}</b>}
              checked={group.every(({ entryId }) => !leftOut.has(entryId))}
              onChange={(isChosen) => choose(group, isChosen)}
            />
            <div className="mlv-italic-words">
              {group.map((word) => (
                <Checkbox
                  key={word.entryId}
                  label={
                    <span className="mlv-own">{t("glossary.italic.word", { term: word.term, count: word.count })}</span>
                  }
                  checked={!leftOut.has(word.entryId)}
                  onChange={(isChosen) => choose([word], isChosen)}
                />
              ))}
            </div>
          </div>
        );
      })}
    </fieldset>
  );
}

function Report({ result: { total, changed, skipped } }: { readonly result: ReplaceResult }) {
  return (
    <>
      <p role="status">{t("glossary.italic.done", { count: total, scenes: changed.length })}</p>
      <p className="mlv-small">{t("replace.doneSafety")}</p>
      <SkippedScenes skipped={skipped} />
    </>
  );
}
