import { expect, test } from "vitest";
import { type DirtyRange, saveDirtyRanges } from "./saveDirtyRanges";

/** "a3-5:2" are the blocks 3 to 5 of scene a, for which 2 blocks stand now; "!" says that they are not saved yet. */
function rangesFrom(text: string): DirtyRange[] {
  return text.split(" ").map((range) => {
    const [, dirty, nodeId = "", from, to, count] = /(!?)(\w)(\d+)-(\d+):(\d+)/.exec(range) ?? [];
    const nodes = Array.from({ length: Number(count) }, () => ({ type: "paragraph" }));
    return { nodeId, from: Number(from), to: Number(to), nodes, dirty: dirty === "!" };
  });
}

function textOf(ranges: readonly DirtyRange[]): string {
  return ranges
    .map(({ nodeId, from, to, nodes, dirty }) => `${dirty ? "!" : ""}${nodeId}${from}-${to}:${nodes.length}`)
    .join(" ");
}

test.each([
  ["what follows a stretch moves with it", "!a3-5:2 a8-9:2", "a3-5", "a3-4:2 a7-8:2"],
  ["the last stretch of a scene goes first", "!a2-2:3 !a6-7:2 !b1-1:1", "a6-7 a2-2 b1-1", "a2-4:3 a8-9:2 b1-1:1"],
  ["an emptied stretch leaves a paragraph", "!a2-4:0 a5-5:1", "a2-4", "a2-2:0 a3-3:1"],
  ["nothing to save", "a1-1:1", "", "a1-1:1"],
])("%s", async (_rule, before, calls, after) => {
  const ranges = rangesFrom(before);
  const saved: string[] = [];
  const save = async (nodeId: string, from: number, to: number) => saved.push(`${nodeId}${from}-${to}`) > 0;
  expect(await saveDirtyRanges(ranges, save)).toEqual({ ok: true, saved: saved.length });
  expect([saved.join(" "), textOf(ranges)]).toEqual([calls, after]);
});

test("after a failure the rest waits at its old place for the next call", async () => {
  const ranges = rangesFrom("!a1-1:2 !a4-4:3 !a8-8:1");
  const answers = [true, false, true, true];
  const save = async () => answers.shift() ?? false;
  expect(await saveDirtyRanges(ranges, save)).toEqual({ ok: false, saved: 1 });
  expect(textOf(ranges)).toBe("!a1-1:2 !a4-4:3 a8-8:1");
  expect(await saveDirtyRanges(ranges, save)).toEqual({ ok: true, saved: 2 });
  expect(textOf(ranges)).toBe("a1-2:2 a5-7:3 a11-11:1");
});
