/** The last saves go first to last: texts and records may still change the outline, so `saveOutline` comes after them. */
export function createSettle(saves: readonly (() => Promise<unknown>)[], saveOutline: () => Promise<unknown>) {
  const boxes = new Set<() => void>();

  function registerTextBox(handIn: () => void): () => void {
    boxes.add(handIn);
    return () => void boxes.delete(handIn);
  }

  async function settle(): Promise<boolean> {
    const steps = [[...boxes], saves, [saveOutline]];
    let isSaved = true;
    for (const step of steps) {
      const results = await Promise.allSettled(step.map(async (save) => save()));
      isSaved &&= results.every(({ status }) => status === "fulfilled");
    }
    return isSaved;
  }

  return { registerTextBox, settle };
}
