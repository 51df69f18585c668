/** By path and for the whole process: two stores on one folder never get between each other's check and write. */
const lastTasks = new Map<string, Promise<unknown>>();

/** Runs the task once every earlier one of the same file has ended, well or badly. */
export function inFileOrder<T>(path: string, task: () => Promise<T>): Promise<T> {
  const run = (lastTasks.get(path) ?? Promise.resolve()).then(task, task);
  const forget = () => {
    if (lastTasks.get(path) === run) lastTasks.delete(path);
  };
  lastTasks.set(path, run);
  run.then(forget, forget);
  return run;
}

/** Completes when everything queued by now in this folder has ended. */
export async function allWritten(folder: string): Promise<void> {
  const waiting = Array.from(lastTasks).filter(([path]) => path.startsWith(`${folder}/`));
  await Promise.allSettled(waiting.map(([, task]) => task));
}
