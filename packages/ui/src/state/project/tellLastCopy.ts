import type { ControllerDeps } from "./controllerDeps";

/** Usually the copy made at closing is there before anybody wonders. */
const WONDERS_AFTER_MS = 1000;

/** All is saved, and the project closes: says what still takes its time. The result ends that. */
export function tellLastCopy({ set }: Pick<ControllerDeps, "set">): () => void {
  const timer = setTimeout(() => set({ isMakingLastCopy: true }), WONDERS_AFTER_MS);
  return () => {
    clearTimeout(timer);
    set({ isMakingLastCopy: false });
  };
}
