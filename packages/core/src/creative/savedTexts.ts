import { dayKey } from "../goals/dailyGoal";
import { cleanLine } from "../text/cleanLine";
import { STUCK_QUESTIONS, type StuckAnswers } from "./stuckQuestions";

// What the creative tools write into the project.

/** One line for the synopsis; empty without an answer. */
export function stuckSummary(answers: StuckAnswers): string {
  return STUCK_QUESTIONS.map(({ id, prefix }) => ({ prefix, answer: cleanLine(answers[id] ?? "") }))
    .filter(({ answer }) => answer !== "")
    .map(({ prefix, answer }) => `${prefix}: ${answer}`)
    .join(" · ");
}

/** With a dot between hour and minutes, since titles become file names. */
export function sprintTitle(now: Date): string {
  const time = [now.getHours(), now.getMinutes()].map((part) => String(part).padStart(2, "0"));
  return `Sprint ${dayKey(now)} ${time.join(".")}`;
}

/** One line of the inbox for ideas. */
export function ideaLine(text: string, now: Date): string {
  return `${dayKey(now)} — ${cleanLine(text)}`;
}
