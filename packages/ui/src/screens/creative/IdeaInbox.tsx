/*
 * Takes new ideas and lists the stored ones. The text being typed lives in the unsent texts, so it
 * outlasts a change of tool, and the list is read from the controller again after each idea added
 * here or in the quick box.
 */
import { Button, EmptyText, Field, TextArea } from "@marlevo/kit";
import { useEffect, useState } from "react";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { useUnsentTexts } from "../../state/useUnsentTexts";
import { useWorkspace } from "../../state/workspace";
import "./IdeaInbox.css";
import { type Message, MessageLine, ToolScreen } from "./ToolScreen";

/** Ideas caught in passing, newest first. */
export function IdeaInbox() {
  const { addIdea, loadIdeas } = useController();
  const isQuickBoxOpen = useWorkspace((state) => state.ideaOpen); // what it has caught is to show here too
  // Null until the first load is done, so the text for an empty inbox does not flash up before
  // that.
  const [ideas, setIdeas] = useState<readonly string[] | null>(null);
  const [{ idea = "" }, setTexts] = useUnsentTexts("idea");
  const [message, setMessage] = useState<Message | null>(null);

  // Loads at mount and again when the quick box closes; while it is open there is nothing final to
  // read.
  useEffect(() => {
    if (!isQuickBoxOpen) void loadIdeas().then(setIdeas);
  }, [loadIdeas, isQuickBoxOpen]);

  async function add(): Promise<void> {
    if (idea.trim() === "") return;
    // A failed add returns before the text is cleared, so the idea stays in the field.
    if (!(await addIdea(idea))) return setMessage({ kind: "alert", text: t("creative.ideas.failed") });
    setTexts({});
    setMessage({ kind: "status", text: t("creative.ideas.added") });
    setIdeas(await loadIdeas());
  }

  return (
    <ToolScreen tool="ideas">
      <div className="mlv-ideas">
        <div className="mlv-ideas__new">
          <Field label={t("creative.ideas.label")}>
            <TextArea own value={idea} onChange={(event) => setTexts({ idea: event.currentTarget.value })} />
          </Field>
          <div>
            <Button kind="primary" onClick={() => void add()}>
              {t("creative.ideas.add")}
            </Button>
            <MessageLine message={message} />
          </div>
        </div>
        {ideas?.length === 0 && <EmptyText>{t("creative.ideas.empty")}</EmptyText>}
        {ideas && ideas.length > 0 && (
          <ul>
            {ideas.map((line, place) => {
              // Splits a line into date and text at the spaced dash. A line of another form is
              // shown whole, with no date.
              const [, date, text] = /^(\d{4}-\d\d-\d\d) — (.*)$/.exec(line) ?? [null, "", line];
              return (
                // biome-ignore lint/suspicious/noArrayIndexKey: two ideas may read the same, and none has anything else
                <li key={place}>
                  <span className="mlv-small">{date}</span>
                  <p>{text}</p>
                </li>
              );
            })}
          </ul>
        )}
      </div>
    </ToolScreen>
  );
}
