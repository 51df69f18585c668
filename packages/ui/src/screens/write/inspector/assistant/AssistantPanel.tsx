import { type AssistantConfigChange, type AssistantStatus, reasonOf } from "@marlevo/core";
import { Disclosure, PanelSection } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useState } from "react";
import { t } from "../../../../i18n/t";
import { useAnswer } from "../../../../state/useAnswer";
import { useController } from "../../../../state/useProject";
import { AssistantOff } from "./AssistantOff";
import { AssistantOn } from "./AssistantOn";
import type { AssistantResult } from "./ReplyView";
import "./AssistantPanel.css";

/** Reads the scene and answers when the author presses a button. It changes no word by itself. */
export function AssistantPanel({ editor }: { readonly editor: Editor | null }) {
  const { host } = useController();
  const stored = useAnswer("status", () => host.assistantStatus());
  const [changed, setChanged] = useState<AssistantStatus | null>(null);
  const [failure, setFailure] = useState("");
  const [result, setResult] = useState<AssistantResult | null>(null);
  const status = changed ?? (stored && "value" in stored ? stored.value : null);
  if (!status) return null;

  async function ask(answer: () => Promise<AssistantStatus>): Promise<void> {
    setFailure("");
    await answer().then(setChanged, (error) => setFailure(reasonOf(error)));
  }

  const change = (change: AssistantConfigChange) => void ask(() => host.assistantConfigure(change));
  function removeKey(): void {
    setResult(null);
    void ask(() => host.assistantClearKey());
  }

  const problem = failure && <p role="alert">{failure}</p>;
  return status.enabled ? (
    <PanelSection title={t("assistant.title")} className="mlv-assistant">
      <AssistantOn editor={editor} result={result} onResult={setResult} onChange={change} onRemoveKey={removeKey} />
      {problem}
    </PanelSection>
  ) : (
    <section aria-label={t("assistant.title")} className="mlv-assistant">
      <Disclosure title={<h2 className="mlv-heading">{t("assistant.title")}</h2>}>
        <AssistantOff status={status} onChange={change} onRemoveKey={removeKey} />
        {problem}
      </Disclosure>
    </section>
  );
}
