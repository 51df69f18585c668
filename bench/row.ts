/** Measures something a few times and adds a row to the table. */
export type Row = (name: string, measureMs: () => Promise<number>) => Promise<void>;

export async function timed(run: () => unknown): Promise<number> {
  const start = performance.now();
  await run();
  return performance.now() - start;
}
