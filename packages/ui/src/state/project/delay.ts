/** One task that waits. Starting it again starts the wait again, but never past `longestMs` after the first start. */
export function createDelay(task: () => unknown) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let startedAt: number | null = null;

  function stop(): void {
    clearTimeout(timer);
    startedAt = null;
  }

  function start(ms: number, longestMs = Number.POSITIVE_INFINITY): void {
    clearTimeout(timer);
    const now = performance.now(); // the computer's own time may be set back meanwhile
    startedAt ??= now;
    timer = setTimeout(run, Math.min(ms, startedAt + longestMs - now));
  }

  function run(): void {
    startedAt = null;
    task();
  }

  return { start, stop };
}
