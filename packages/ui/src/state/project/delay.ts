/** One task that waits; starting it again starts the wait again. */
export function createDelay(task: () => unknown) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => clearTimeout(timer);
  const start = (ms: number) => {
    stop();
    timer = setTimeout(task, ms);
  };
  return { start, stop };
}
