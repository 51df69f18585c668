import { type KeyboardEvent, useEffect, useEffectEvent, useState } from "react";
import { Button } from "../../components/base/Button";
import { Dialog } from "../../components/base/Dialog";
import { Field } from "../../components/base/Field";
import { TextArea } from "../../components/base/TextInput";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";

/** Catches an idea without leaving the scene. */
export function QuickIdeaDialog() {
  const { ideaOpen, setIdeaOpen } = useWorkspace();
  return ideaOpen && <Box onDone={() => setIdeaOpen(false)} />;
}

function Box({ onDone }: { readonly onDone: () => void }) {
  const { addIdea, registerTextBox } = useController();
  const [text, setText] = useState("");
  const [step, setStep] = useState<"writing" | "saving" | "failed">("writing");

  async function save(): Promise<void> {
    if (text.trim() === "" || step === "saving") return;
    setStep("saving");
    if (await addIdea(text)) onDone();
    else setStep("failed");
  }

  // Closing the window in the middle of an idea files it, like everything else the author has written.
  const handIn = useEffectEvent(save);
  useEffect(() => registerTextBox(() => handIn()), [registerTextBox]);

  function onKeyDown(event: KeyboardEvent): void {
    if (event.key !== "Enter" || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    void save();
  }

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
          <Button onClick={onDone}>{t("creative.quick.cancel")}</Button>
        </>
      }
    >
      <Field
        label={t("creative.quick.label")}
        hint={t("creative.quick.hint")}
        error={step === "failed" ? t("creative.ideas.failed") : undefined}
      >
        <TextArea
          own
          rows={4}
          value={text}
          onChange={(event) => setText(event.currentTarget.value)}
          onKeyDown={onKeyDown}
        />
      </Field>
    </Dialog>
  );
}
