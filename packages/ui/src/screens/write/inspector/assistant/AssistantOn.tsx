import { type AssistantConfigChange, type AssistantTask, gatherLoreContext, reasonOf } from "@marlevo/core";
import { Button, Checkbox, Field, Links, TextArea } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type FormEvent, type KeyboardEvent, useEffect, useRef, useState } from "react";
import { passageFor } from "../../../../editor/passages";
import { t } from "../../../../i18n/t";
import { readStored, writeStored } from "../../../../state/localStore";
import { useController, useProject } from "../../../../state/useProject";
import { type AssistantResult, ReplyView } from "./ReplyView";
import { SentLog } from "./SentLog";

const TASKS = ["correct", "analyze", "ideas"] as const satisfies readonly AssistantTask[];
const LONGEST_QUESTION = 600;
const USE_LORE_KEY = "marlevo.assistant.useLore";

interface AssistantOnProps {
  readonly editor: Editor | null;
  readonly result: AssistantResult | null;
  readonly onResult: (result: AssistantResult | null) => void;
  readonly onChange: (change: AssistantConfigChange) => void;
  readonly onRemoveKey: () => void;
}

export function AssistantOn({ editor, result, onResult, onChange, onRemoveKey }: AssistantOnProps) {
  const { host, store } = useController();
  const selected = useProject((state) => state.selectionWords);
  const [question, setQuestion] = useState("");
  const [usesLore, setUsesLore] = useState(() => readStored(USE_LORE_KEY) !== "0");
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState("");
  const field = useRef<HTMLTextAreaElement>(null);
  const working = useRef<HTMLParagraphElement>(null);
  const cannotAsk = isBusy || !editor;

  useEffect(() => {
    if (isBusy) working.current?.scrollIntoView({ block: "nearest" });
  }, [isBusy]);

  async function run(task: AssistantTask): Promise<void> {
    if (cannotAsk || editor.isDestroyed) return;
    setFailure("");
    onResult(null);
    setBusy(true);
    const asked = task === "ask" ? question : "";
    const isAlone = task === "ask" && editor.state.selection.empty;
    const { text, range } = isAlone ? { text: "", range: { from: 0, to: 0 } } : passageFor(editor, task);
    try {
      const { manifest, glossary, selectedId } = store.getState();
      const binder = manifest?.binder ?? [];
      const mode = task === "correct" ? "names" : "full";
      const lore = usesLore ? await gatherLoreContext(host, { question: asked, text, glossary, binder, mode }) : null;
      const reply = await host.assistantRun({
        task,
        text,
        ...(asked && { question: asked }),
        title: binder.find(({ id }) => id === selectedId)?.title ?? "",
        context: lore?.text ?? "",
      });
      const sent = text.length + asked.length;
      onResult({ reply, lore: lore?.text ? lore.stats : null, sent, range, done: {} });
    } catch (error) {
      setFailure(reasonOf(error));
    }
    setBusy(false);
  }

  function ask(event: FormEvent): void {
    event.preventDefault();
    if (question.trim()) void run("ask");
    else field.current?.focus();
  }

  function askOnEnter(event: KeyboardEvent<HTMLTextAreaElement>): void {
    if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    event.currentTarget.form?.requestSubmit();
  }

  return (
    <>
      <div className="mlv-assistant__tasks">
        {TASKS.map((task) => (
          <Button key={task} title={t(`assistant.${task}Hint`)} disabled={cannotAsk} onClick={() => void run(task)}>
            {t(`assistant.${task}`)}
          </Button>
        ))}
      </div>
      <p className="mlv-small">
        {selected > 0 ? t("assistant.takesSelection", { count: selected }) : t("assistant.takesPlace")}
      </p>
      <form onSubmit={ask}>
        <Field label={t("assistant.askLabel")}>
          <TextArea
            own
            ref={field}
            maxLength={LONGEST_QUESTION}
            placeholder={t("assistant.askPlaceholder")}
            value={question}
            onChange={(event) => setQuestion(event.target.value)}
            onKeyDown={askOnEnter}
          />
        </Field>
        <Button type="submit" disabled={cannotAsk}>
          {t("assistant.ask")}
        </Button>
      </form>
      <Checkbox
        label={t("assistant.useLore")}
        hint={t("assistant.useLoreHint")}
        checked={usesLore}
        onChange={(isOn) => {
          setUsesLore(isOn);
          writeStored(USE_LORE_KEY, isOn ? "1" : "0");
        }}
      />
      <p ref={working} role="status" className="mlv-assistant__working">
        {isBusy && t("assistant.working")}
      </p>
      {failure && <p role="alert">{failure}</p>}
      {result && <ReplyView editor={editor} result={result} onChange={onResult} />}
      <SentLog latest={result?.reply} />
      <Links>
        <Button kind="link" onClick={() => onChange({ enabled: false })}>
          {t("assistant.turnOff")}
        </Button>
        <Button kind="link" onClick={onRemoveKey}>
          {t("assistant.removeKey")}
        </Button>
      </Links>
    </>
  );
}
