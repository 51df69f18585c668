/**
 * Works through a list in a few lanes, each taking the next item. After a failure no lane begins another item, and the pool
 * fails once all have come to rest: whoever tries again meets nobody still at work.
 */
export async function runPool<T>(items: readonly T[], lanes: number, work: (item: T) => Promise<void>): Promise<void> {
  const rest = items.values();
  const failures: unknown[] = [];
  async function runLane(): Promise<void> {
    for (const item of rest) {
      try {
        await work(item);
      } catch (error) {
        failures.push(error);
      }
      if (failures.length > 0) return;
    }
  }
  await Promise.all(Array.from({ length: Math.min(lanes, items.length) }, runLane));
  if (failures.length > 0) throw failures[0];
}
