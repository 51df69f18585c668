import { dayKey, wordsToday } from "@marlevo/core";
import { useSyncExternalStore } from "react";
import { useShallow } from "zustand/react/shallow";
import { manuscriptTotal } from "../../state/project/wordCounts";
import type { ProjectState } from "../../state/projectState";
import { useProject } from "../../state/useProject";

interface WordsToday {
  readonly words: number;
  readonly goal: number;
}

/** What the author wrote today in the whole manuscript. null without a daily goal. */
export function useWordsToday(): WordsToday | null {
  useSyncExternalStore(everyMinute, () => dayKey(new Date())); // at midnight the count starts anew, though nobody types
  return useProject(useShallow(todayIn));
}

function todayIn(state: ProjectState): WordsToday | null {
  const { goals } = state.manifest ?? {};
  return goals?.dailyWords ? { words: wordsToday(goals, manuscriptTotal(state)), goal: goals.dailyWords } : null;
}

function everyMinute(tell: () => void): () => void {
  const timer = setInterval(tell, 60_000);
  return () => clearInterval(timer);
}
