/*
 * Lists the tips of one topic, each with its exercise, and lets the author switch between topics.
 * The id of the topic is the state, and the topic itself is looked up at each render.
 */
import { TIPS } from "@marlevo/core";
import { ToggleGroup } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import "./Tips.css";
import { ToolScreen } from "./ToolScreen";

/** Advice by what troubles the author, each with something to try. */
export function Tips() {
  const [chosen, setChosen] = useState(TIPS[0]?.id ?? "");
  // Undefined if no topic has the id, as with an empty TIPS; the list then has no items.
  const topic = TIPS.find(({ id }) => id === chosen);
  return (
    <ToolScreen tool="tips">
      <ToggleGroup
        label={t("creative.tips.title")}
        options={TIPS.map(({ id, title }) => ({ value: id, text: title }))}
        value={chosen}
        onChange={setChosen}
        className="mlv-tips__topics"
      />
      <ul className="mlv-tips">
        {topic?.tips.map(({ id, title, body, exercise }) => (
          <li key={id}>
            <h2>{title}</h2>
            <p>{body}</p>
            <p>
              <b>{t("creative.tips.exercise")}:</b> {exercise}
            </p>
          </li>
        ))}
      </ul>
    </ToolScreen>
  );
}
