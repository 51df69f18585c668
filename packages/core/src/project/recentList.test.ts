/*
 * Tests the list of recent projects at two levels. The functions that reorder and archive it are
 * called on plain arrays, while reading and rewriting its file run against files in memory. Only
 * setTimeout is faked, so a test moves the clock itself to get past the waits between read
 * attempts.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MemoryFiles } from "../store/memoryFiles";
import type { RecentProject } from "../store/session";
import { createRecentList, withArchived, withOpened } from "./recentList";

const FILE = "/datos/recent-projects.json";
let files: MemoryFiles;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  files = new MemoryFiles();
});
afterEach(() => void vi.useRealTimers());

const project = (path: string, more: Partial<RecentProject> = {}) => ({ path, title: path, openedAt: "", ...more });
const opened = (list: readonly RecentProject[], path: string) => withOpened(list, project(path));
const pathsOf = (list: readonly RecentProject[]) => list.map(({ path }) => path).join(" ");

test("eight loose projects stay in the list, and every one of a series", () => {
  const series = Array.from({ length: 10 }, (_, i) => project(`s${i}`, { series: "Saga", seriesOrder: i }));
  const loose = "12345678".split("").map((path) => project(path));
  // "9" and "1" to "7" fill the eight loose places, so "8" drops out; the ten of the series do not
  // count.
  expect(pathsOf(opened([...series, ...loose], "9"))).toBe("9 s0 s1 s2 s3 s4 s5 s6 s7 s8 s9 1 2 3 4 5 6 7");
});

test("opening a project takes it out of the archive and leaves it in its series", () => {
  const list = withArchived([project("a", { series: "Saga", seriesOrder: 2 }), project("b"), project("c")], "a", true);
  expect(pathsOf(opened(list, "c"))).toBe("c b a");
  // toStrictEqual also refuses a key that holds undefined, so `archived` has to be gone, not
  // merely emptied.
  expect(opened(list, "a")[0]).toStrictEqual(project("a", { series: "Saga", seriesOrder: 2 }));
});

test("a list that cannot be read is kept under another name before a new one is written", async () => {
  const damaged = '[{"path": "/libros/Faro.marlevo", "series": "Sa';
  await files.writeTextAtomic(FILE, damaged);
  const recents = createRecentList(files, FILE);
  // Both changes start at once, yet "b a" needs the second to read what the first wrote.
  const changes = Promise.all([
    recents.change((list) => opened(list, "a")),
    recents.change((list) => opened(list, "b")),
  ]);
  // The waits of 250, 500 and 750 ms add up to this; only then is the file given up as unreadable.
  await vi.advanceTimersByTimeAsync(1500);
  await changes;
  expect(pathsOf(await recents.read())).toBe("b a");
  const kept = (await files.list("/datos")).find((name) => name.endsWith(".ilegible"));
  expect(await files.readText(`/datos/${kept}`)).toBe(damaged);
  expect(await files.readText(`${FILE}.error.log`)).toContain("SyntaxError");
});

test("a file that another program holds for a moment is read a moment later, without what is no project", async () => {
  // Only "a" passes: the second has no title, the third is null and the last has a number as its
  // series.
  await files.writeTextAtomic(
    FILE,
    JSON.stringify([project("a"), { path: "b" }, null, { ...project("c"), series: 1 }]),
  );
  files.fails = (operation) => operation === "read" && "EBUSY";
  const reading = createRecentList(files, FILE).read();
  // The attempts at 0 and 250 ms fail; the next comes at 750 ms, within the 800 that pass in all.
  await vi.advanceTimersByTimeAsync(300);
  files.fails = () => false;
  await vi.advanceTimersByTimeAsync(500);
  expect(await reading).toEqual([project("a")]);
});
