import type { History, Step } from "../records/history";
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
      const { undo, redo } = steps();
      const back = (way === "undo" ? undo : redo).at(-1)?.();
      if (back === undefined) return;
      const other = back ? [back] : [];
      if (way === "undo") keep({ undo: undo.slice(0, -1), redo: [...redo, ...other] });
      else keep({ undo: [...undo, ...other], redo: redo.slice(0, -1) });
    },
  };
}

export type OutlineSteps = ReturnType<typeof createOutlineSteps>;

const NO_STEPS: History = { undo: [], redo: [] };
const MAX_STEPS = 100;
