export interface SerialQueue {
  /** Runs the task after those before it. One that fails tells its caller and stops none of the others. */
  run<T>(task: () => Promise<T>): Promise<T>;
  isIdle(): boolean;
}

export function createSerialQueue(): SerialQueue {
  let last: Promise<unknown> = Promise.resolve();
  let waiting = 0;
  return {
    run(task) {
      waiting++;
      const result = last.then(task).finally(() => waiting--);
      last = result.catch(() => {});
      return result;
    },
    isIdle: () => waiting === 0,
  };
}
