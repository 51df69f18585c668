import type { ControllerDeps } from "./controllerDeps";

type Save = () => unknown;

/** The outline is saved last, for the texts and records before it may still change it. */
export function createSettle({ get, notify }: ControllerDeps, saves: readonly Save[], saveOutline: Save) {
  const boxes = new Set<() => void>();

  function registerTextBox(handIn: () => void): () => void {
    boxes.add(handIn);
    return () => void boxes.delete(handIn);
  }

  async function settle(): Promise<boolean> {
    let isSaved = true;
    for (const step of [[...boxes], saves, [saveOutline]]) {
      const results = await Promise.allSettled(step.map(async (save) => save()));
      isSaved &&= results.every(({ status }) => status === "fulfilled");
    }
    if (!isSaved && get().notice?.kind !== "error") notify("error", "notice.saveFailed");
    return isSaved;
  }

  return { registerTextBox, settle };
}
