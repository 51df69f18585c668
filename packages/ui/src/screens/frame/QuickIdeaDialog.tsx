import { Button, Dialog, Field, TextArea, useCaretAtEnd } from "@marlevo/kit";
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { useUnsentTexts } from "../../state/useUnsentTexts";
import { useWorkspace } from "../../state/workspace";

/** Catches an idea without leaving the scene. */
export function QuickIdeaDialog() {
  const { ideaOpen, setIdeaOpen } = useWorkspace();
  return ideaOpen && <Box onDone={() => setIdeaOpen(false)} />;
}

function Box({ onDone }: { readonly onDone: () => void }) {
  const { addIdea, registerTextBox } = useController();
  const [{ idea: text = "" }, setTexts] = useUnsentTexts("quickIdea"); // Escape is pressed too easily to throw it away
  const [step, setStep] = useState<"writing" | "saving" | "failed">("writing");
  const filing = useRef<Promise<boolean> | null>(null);
  const area = useRef<HTMLTextAreaElement>(null);
  useCaretAtEnd(area);

  function drop(): void {
    setTexts({});
    onDone();
  }

  async function file(): Promise<boolean> {
    setStep("saving");
    if (await addIdea(text)) {
      drop();
      return true;
    }
    filing.current = null;
    setStep("failed");
    return false;
  }

  /** However often it is asked, one idea is filed once. false when it stays in the box. */
  async function save(): Promise<boolean> {
    if (text.trim() === "") return true;
    filing.current ??= file();
    return filing.current;
  }

  // Closing the window in the middle of an idea files it, like everything else the author has written.
  const handIn = useEffectEvent(async () => {
    if (!(await save())) throw new Error("The idea could not be filed.");
  });
  useEffect(() => registerTextBox(() => handIn()), [registerTextBox]);

  function onKeyDown(event: KeyboardEvent): void {
    if (event.key !== "Enter" || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    void save();
  }

  if (step === "saving") return null; // the author writes on in the scene, and a slow disk would cost the first letters
  return (
    <Dialog
      width={440}
      title={t("creative.quick.title")}
      onClose={onDone}
      actions={
        <>
          <Button kind="primary" onClick={() => void save()}>
            {t("creative.quick.save")}
          </Button>
          <Button onClick={drop}>{t("creative.quick.cancel")}</Button>
        </>
      }
    >
      <Field
        label={t("creative.quick.label")}
        hint={t("creative.quick.hint")}
        error={step === "failed" ? t("creative.ideas.failed") : undefined}
      >
        <TextArea
          ref={area}
          own
          rows={4}
          value={text}
          onChange={(event) => setTexts({ idea: event.currentTarget.value })}
          onKeyDown={onKeyDown}
        />
      </Field>
    </Dialog>
  );
}
