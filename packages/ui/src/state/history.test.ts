import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";
import type { Step } from "./records/history";

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["performance"] });
});
afterEach(() => {
  vi.useRealTimers();
});

async function openBoard() {
  const novel = await openNovel();
  const { boards } = novel.controller;
  const id = (await boards.create("map", "La bahía", { name: "0" }))?.id ?? "";
  const now = () => novel.getState().boards.find((board) => board.id === id)?.data;
  return { ...novel, boards, id, now };
}

test.each([
  ["each change is a step", ["1", "2", "undo"], "1"],
  ["small moves of one slider are one", ["1", "2 size 0", "3 size 500", "4 size 800", "undo"], "1"],
  ["a pause begins another", ["1 size 0", "2 size 900", "undo"], "1"],
  ["and so does another slider", ["1 size 0", "2 turn 10", "undo"], "1"],
  ["or a change in between", ["1 size 0", "2", "3 size 20", "undo"], "2"],
  ["the same slider after an undo can be undone too", ["1 size 0", "undo", "2 size 100", "undo"], "0"],
  ["and after a redo", ["1 size 0", "undo", "redo", "2 size 100", "undo"], "1"],
  ["undone steps come back in order", ["1", "2", "undo", "undo", "redo", "redo", "redo"], "2"],
  ["until something else is done", ["1", "2", "undo", "3", "redo"], "3"],
] as const)("%s", async (_rule, acts, name) => {
  const { boards, id, now } = await openBoard();
  for (const act of acts) {
    const [typed = "", key, laterMs] = act.split(" ");
    if (laterMs) vi.advanceTimersByTime(Number(laterMs));
    if (typed === "undo" || typed === "redo") void boards[typed](id);
    else void boards.update(id, { name: typed }, key);
  }
  expect(now()).toEqual({ name });
});

test("no step leads back over what another device drew", async () => {
  const { outside, controller, boards, id, now, getState } = await openBoard();
  await boards.update(id, { name: "de aquí" });
  const elsewhere = outside.otherDevice();
  const [board] = await elsewhere.listBoards();
  if (!board) throw new Error("no board");
  await elsewhere.saveBoard({ ...board, data: { name: "de allá" } }, board.rev);
  await boards.rename(id, "La bahía larga"); // lays itself over what the other device wrote
  expect(now()).toEqual({ name: "de allá" });
  await boards.undo(id);
  expect(now()).toEqual({ name: "de allá" });
  await boards.update(id, { name: "otra vez de aquí" });
  for (let i = 0; i < 3; i++) await boards.undo(id);
  expect(now()).toEqual({ name: "de allá" });

  await boards.update(id, { name: "lo último" });
  const [latest] = await elsewhere.listBoards();
  if (latest) await elsewhere.saveBoard({ ...latest, data: { name: "llega sin avisar" } }, latest.rev);
  await boards.undo(id); // before this window has heard of it
  expect(now()).toEqual({ name: "de allá" });
  expect((await elsewhere.listBoards()).map(({ data }) => data)).toContainEqual({ name: "llega sin avisar" });

  await controller.closeProject();
  expect(getState().history).toEqual({});
});

test("what is written on the pages has its step among those of the layout", async () => {
  const { controller, idOf, getState } = await openNovel();
  const { layouts } = controller;
  const id = (await layouts.bring(idOf("La llegada")))?.id ?? "";
  let text = "Vuelve.";
  const backTo = (earlier: string): Step => {
    return () => {
      const later = text;
      text = earlier;
      return backTo(later);
    };
  };
  const shown = () => `${text} ${getState().layouts[0]?.bundle.masters.length}`;
  await layouts.update(id, (bundle) => ({ ...bundle, masters: [] }));
  layouts.remember(id, backTo(""));
  const seen = [shown()];
  for (const go of [layouts.undo, layouts.undo, layouts.redo, layouts.redo]) {
    await go(id);
    seen.push(shown());
  }
  expect(seen).toEqual(["Vuelve. 0", " 0", " 1", " 0", "Vuelve. 0"]);
});
