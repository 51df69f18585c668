/*
 * Shows the daily goal in a field that saves through setDailyGoal, with a bar for today's progress
 * inside it. While useWordsToday has nothing to give, the field gets an undefined value and the
 * bar is left out.
 */
import { PanelSection } from "@marlevo/kit";
import { GoalBar } from "../../../components/goals/GoalBar";
import { GoalInput } from "../../../components/goals/GoalInput";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { useWordsToday } from "../useWordsToday";

export function DailyGoal() {
  const { setDailyGoal } = useController();
  const today = useWordsToday();
  return (
    <PanelSection title={t("goals.dailyGoal")}>
      <GoalInput label={t("goals.dailyHint")} value={today?.goal} onCommit={setDailyGoal}>
        {today && <GoalBar label={t("goals.todayLabel")} {...today} />}
      </GoalInput>
    </PanelSection>
  );
}
