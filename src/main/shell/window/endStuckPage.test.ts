import { expect, test, vi } from "vitest";
import type { Session } from "../chromium/session";
import { endStuckPage } from "./endStuckPage";

test("a page is ended once when it has not answered for a minute, and never while it answers", async () => {
  vi.useFakeTimers();
  let isStuck = false;
  const asked: string[] = [];
  const send = (method: string) => {
    asked.push(method);
    return isStuck ? new Promise(() => {}) : Promise.resolve({});
  };
  endStuckPage({ send, on: () => () => {} } as unknown as Session);
  const crashes = () => asked.filter((method) => method === "Page.crash").length;

  await vi.advanceTimersByTimeAsync(600_000);
  isStuck = true;
  await vi.advanceTimersByTimeAsync(50_000);
  expect(crashes()).toBe(0);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(crashes()).toBe(1);
  vi.useRealTimers();
});
