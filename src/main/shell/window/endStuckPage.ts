import type { Session } from "../chromium/session";

const LOOK_EVERY_MS = 10_000;
/** Counted instead of timed: while the computer sleeps nobody answers either. */
const LOOKS_WITHOUT_ANSWER = 6;

/**
 * The browser waits without end for a page that we are attached to, even when the author wants to close it.
 * So we end a page that is stuck, and it can load anew with what was saved.
 */
export function endStuckPage(page: Session): void {
  let unanswered = 0;
  const look = () => {
    if (unanswered === LOOKS_WITHOUT_ANSWER) page.send("Page.crash").catch(() => {});
    unanswered++;
    page.send("Runtime.evaluate", { expression: "0" }).then(
      () => {
        unanswered = 0;
      },
      () => {}, // It is gone.
    );
  };
  setInterval(look, LOOK_EVERY_MS).unref();
}
