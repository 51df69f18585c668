import { type History, MAX_STEPS, NO_STEPS, type Step, takeStep } from "../records/history";
import type { ControllerDeps } from "./controllerDeps";

/**
 * The way back and forth through what the author did to the outline, until there is writing again: whoever wants to take something
 * back then doesn't mean a scene that moved an hour ago, maybe out of sight.
 */
export function createOutlineSteps({ get, set }: Pick<ControllerDeps, "get" | "set">) {
  const idOf = () => get().manifest?.id ?? "";
  const steps = (): History => get().history[idOf()] ?? NO_STEPS;
  const keep = (history: History) => set({ history: { ...get().history, [idOf()]: history } });

  return {
    /** Takes the way back from a change, or null when nothing changed. */
    remember(step: Step | null): void {
      if (step) keep({ undo: [...steps().undo, step].slice(-MAX_STEPS), redo: [] });
    },
    forget(): void {
      if (steps() !== NO_STEPS) keep(NO_STEPS);
    },
    step(way: "undo" | "redo"): void {
      const left = takeStep(steps(), way);
      if (left) keep(left);
    },
  };
}

export type OutlineSteps = ReturnType<typeof createOutlineSteps>;
