import { vi } from "vitest";
import { userEvent } from "vitest/browser";

/** For tests: presses keys without a pause between them, however busy the computer is. A pause would be the end of a step of undo. */
export async function typeAtOnce(keys: string): Promise<void> {
  vi.useFakeTimers({ toFake: ["Date"] });
  try {
    await userEvent.keyboard(keys);
  } finally {
    vi.useRealTimers();
  }
}
