import { beforeEach, expect, test, vi } from "vitest";
import { APP_URL } from "../shared/appUrl";
import type { CloseAnswer } from "../shared/events";
import { guardClose } from "./closeProtocol";
import { fakeWindow } from "./fakeWindow.fixture";

beforeEach(() => void vi.useFakeTimers());

function openWindow({ isOpen = true, cameUnsaved = false } = {}) {
  const { window, page, sent, raise } = fakeWindow();
  const close = vi.fn(async () => void Object.assign(project, { isOpen: false }));
  const project = { isOpen, cameUnsaved, close, leaveShut: vi.fn(async () => {}) };
  const calls = { underWay: 0, lastAt: 0 };
  guardClose(window, project, calls);
  return {
    window,
    project,
    calls,
    sent,
    authorCloses: () => raise("closeRequest"),
    answers: (answer: CloseAnswer, frameUrl = APP_URL) =>
      raise("notice", { ...page, frameUrl }, "app:close-ready", answer),
    after: (ms: number) => vi.advanceTimersByTimeAsync(ms),
  };
}

test("without an open project the window closes at once", async () => {
  const { window, sent, authorCloses, after } = openWindow({ isOpen: false });
  authorCloses();
  await after(0);
  expect(window.isDestroyed).toBe(true);
  expect(sent).toEqual([]);
});

test("the window waits for the page to save, and impatient clicks change nothing", async () => {
  const { window, project, sent, authorCloses, answers, after } = openWindow();
  answers("saved"); // before anyone asked: means nothing
  authorCloses();
  await after(200);
  authorCloses();
  answers("saved", "https://example.com/");
  await after(1000);
  expect(window.isDestroyed).toBe(false);

  answers("saved");
  await after(0);
  expect(window.isDestroyed).toBe(true);
  expect(project.close).toHaveBeenCalledTimes(1);
  expect(sent).toEqual(["app:before-close"]);
});

test("what could not be saved keeps the window open until the author, who has been told, closes it again", async () => {
  const { window, project, sent, authorCloses, answers, after } = openWindow();
  for (const nextRequestMs of [300, 3_600_000, 10_000]) {
    authorCloses();
    answers("unsaved");
    await after(nextRequestMs);
    expect(window.isDestroyed).toBe(false);
    expect(sent.at(-1)).toBe("app:stays-open");
  }
  expect(project.isOpen).toBe(true);
  authorCloses();
  answers("unsaved");
  await after(0);
  expect(window.isDestroyed).toBe(true);
  expect(project.leaveShut).not.toHaveBeenCalled();
});

test("the next start begins elsewhere when a project could not be saved the last time either", async () => {
  const { window, project, authorCloses, answers, after } = openWindow({ cameUnsaved: true });
  for (const isWarned of [false, true]) {
    authorCloses();
    answers("unsaved");
    await after(10_000);
    expect(window.isDestroyed).toBe(isWarned);
    expect(project.leaveShut).toHaveBeenCalledTimes(isWarned ? 1 : 0);
  }
});

test("a page that hangs costs five seconds, and its project the next start; one that still saves is waited for", async () => {
  const hung = openWindow();
  hung.authorCloses();
  await hung.after(4900);
  expect(hung.window.isDestroyed).toBe(false);
  await hung.after(600);
  expect(hung.window.isDestroyed).toBe(true);
  expect(hung.project.leaveShut).toHaveBeenCalledOnce();

  const busy = openWindow();
  busy.authorCloses();
  for (let second = 0; second < 12; second++) {
    busy.calls.lastAt = Date.now();
    await busy.after(1000);
  }
  expect(busy.window.isDestroyed).toBe(false);
  busy.answers("saved");
  await busy.after(0);
  expect(busy.window.isDestroyed).toBe(true);
  expect(busy.project.leaveShut).not.toHaveBeenCalled();
});

test("a disk that no longer answers neither takes the page with it nor holds the window for ever", async () => {
  const { window, project, calls, sent, authorCloses, after } = openWindow();
  calls.underWay = 1;
  project.close.mockReturnValue(new Promise(() => {}));
  authorCloses();
  await after(33_000);
  expect(window.isDestroyed).toBe(false);
  expect(sent).toEqual(["app:before-close", "app:stays-open"]);
  authorCloses();
  await after(61_000);
  expect(window.isDestroyed).toBe(true);
});

test("a closing copy is waited for until the author asks once more", async () => {
  const { window, project, authorCloses, answers, after } = openWindow();
  project.close.mockReturnValue(new Promise(() => {}));
  authorCloses();
  answers("saved");
  for (const nextRequestMs of [1000, 60_000]) {
    await after(nextRequestMs);
    expect(window.isDestroyed).toBe(false);
    authorCloses();
  }
  await after(0);
  expect(window.isDestroyed).toBe(true);
});
