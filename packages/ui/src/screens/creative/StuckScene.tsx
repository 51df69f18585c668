/*
 * Asks the stuck questions about the scene at hand and appends the answers to its synopsis. The
 * answers are kept as unsent texts until a save succeeds, so neither a refusal nor a look at
 * another tool loses them. Without a text node at hand a short notice takes the place of the form.
 */
import { MAX_SYNOPSIS, STUCK_QUESTIONS, stuckSummary } from "@marlevo/core";
import { Button, EmptyText } from "@marlevo/kit";
import { useId, useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useUnsentTexts } from "../../state/useUnsentTexts";
import { nodeAtHand } from "../../state/writingPositions";
import "./StuckScene.css";
import { type Message, MessageLine, ToolScreen } from "./ToolScreen";

/** Five questions about the selected scene. What the author answers goes into its synopsis. */
export function StuckScene() {
  const { setNodeInfo } = useController();
  const atHand = useProject(({ manifest, selectedId }) => {
    return manifest && nodeAtHand(manifest.binder, manifest.id, selectedId);
  });
  // A folder at hand counts as no scene, since the questions are about a text.
  const scene = atHand?.kind === "text" ? atHand : null;
  const [answers, setAnswers] = useUnsentTexts("stuck");
  const [message, setMessage] = useState<Message | null>(null);
  const id = useId();

  function save(): void {
    if (!scene) return;
    const summary = stuckSummary(answers);
    // Drops a missing or blank synopsis, so the summary does not begin with a space. "Una
    // libreta." and "Arriesga: La voz." are joined by one space.
    const synopsis = [scene.synopsis?.trim(), summary].filter(Boolean).join(" ");
    const excess = synopsis.length - MAX_SYNOPSIS;
    // An empty summary is caught first; otherwise the old synopsis alone would be stored and
    // reported as a success.
    if (summary === "") setMessage({ kind: "alert", text: t("creative.stuck.nothing") });
    else if (excess > 0) setMessage({ kind: "alert", text: t("creative.stuck.tooLong", { count: excess }) });
    else {
      setNodeInfo(scene.id, { synopsis });
      setAnswers({});
      setMessage({ kind: "status", text: t("creative.stuck.saved", { title: scene.title }) });
    }
  }

  if (!scene) {
    return (
      <ToolScreen tool="stuck">
        <div role="status" className="mlv-stuck__none">
          <EmptyText>{t("creative.stuck.noScene")}</EmptyText>
        </div>
      </ToolScreen>
    );
  }

  // The line break marks the place of the title, so the title can be set in bold wherever the
  // translated sentence has it. This needs exactly one title and no other line break in the
  // sentence.
  const [before, after] = t("creative.stuck.scene", { title: "\n" }).split("\n");
  return (
    <ToolScreen tool="stuck">
      <p className="mlv-stuck__scene">
        {before}
        <b>{scene.title}</b>
        {after}
      </p>
      <ul className="mlv-stuck">
        {STUCK_QUESTIONS.map((question) => (
          <li key={question.id}>
            <label htmlFor={id + question.id}>{question.label}</label>
            <p id={`${id}${question.id}hint`} className="mlv-small">
              {question.hint}
            </p>
            <textarea
              id={id + question.id}
              aria-describedby={`${id}${question.id}hint`}
              rows={2}
              className="mlv-craft__ruled"
              value={answers[question.id] ?? ""}
              onChange={(event) => setAnswers({ ...answers, [question.id]: event.currentTarget.value })}
            />
          </li>
        ))}
      </ul>
      <div className="mlv-stuck__save">
        <Button kind="primary" onClick={save}>
          {t("creative.stuck.save")}
        </Button>
        <MessageLine message={message} />
      </div>
    </ToolScreen>
  );
}
