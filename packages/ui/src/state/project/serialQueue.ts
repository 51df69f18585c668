export type SerialQueue = <T>(task: () => Promise<T>) => Promise<T>;

/** Runs one task after another. A task that fails tells its caller and stops none of the others. */
export function createSerialQueue(): SerialQueue {
  let last: Promise<unknown> = Promise.resolve();
  return (task) => {
    const run = last.then(task);
    last = run.catch(() => {});
    return run;
  };
}
