import { contentPlainText, docFrom, isDeleted } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Each story is told again by its number. */
const STORIES = Number(process.env.STORIES ?? 60);
const STEPS = 60;

test("every word is in the book in the end, whatever happens in whatever order", async () => {
  for (let story = 1; story <= STORIES; story++) expect(await wordsLostIn(story), `story ${story}`).toEqual([]);
});

/** The disk fails and hangs, another device writes, the author types, splits, switches scenes, closes and opens the project. */
async function wordsLostIn(story: number): Promise<readonly string[]> {
  const roll = dice(story);
  const { outside, controller, getState, idOf, type } = await openNovel({ "I/A": ["a"], "I/B": ["b"], "II/C": ["c"] });
  const sceneIds = ["A", "B", "C"].map(idOf);
  const path = getState().recents[0]?.path ?? "";
  const written = new Set<string>();
  const repairs = new Set<() => void>();
  let count = 0;

  const anyScene = () => sceneIds[roll(sceneIds.length)] ?? "";
  const anyCall = () => (["saveDocument", "loadDocument", "saveManifest"] as const)[roll(3)] ?? "saveDocument";
  function newWord(): string {
    const word = `palabra${++count}`;
    written.add(word);
    return word;
  }
  function write(before: string): void {
    const content = controller.currentContent();
    if (content && !getState().editing?.isLocked) type(contentPlainText(content) + before + newWord());
  }
  function repair(): void {
    for (const each of repairs) each();
    repairs.clear();
  }

  async function reopen(): Promise<void> {
    if (getState().screen === "home") await controller.openRecent(path);
  }

  const happenings: readonly (() => unknown)[] = [
    () => write(" "),
    () => write(" "),
    () => write("\n# "),
    () => void controller.select(anyScene()),
    () => void controller.select(anyScene()),
    () => vi.advanceTimersByTimeAsync(roll(1500)),
    () => vi.advanceTimersByTimeAsync(0),
    () => repairs.add(outside.failing(anyCall())),
    () => repairs.add(outside.holding(anyCall())),
    repair,
    repair,
    () => controller.rename(anyScene(), `Escena ${roll(100)}`),
    () => {
      controller.requestSplit();
      void controller.confirmSplit();
    },
    () => {
      const word = newWord();
      void controller.addIdea(word).then((isKept) => isKept || written.delete(word));
    },
    async () => {
      const other = outside.otherDevice(path);
      const record = await other.loadDocument(anyScene());
      const word = newWord();
      const content = docFrom(`${contentPlainText(record.content)} ${word}`);
      await other.saveDocument({ ...record, content }, record.rev).catch(() => written.delete(word));
    },
    () => void controller.closeProject().then(reopen),
  ];
  for (let step = 0; step < STEPS; step++) {
    if (getState().screen === "project") await happenings[roll(happenings.length)]?.();
    else {
      repair();
      await vi.advanceTimersByTimeAsync(100);
    }
  }

  repair();
  await vi.advanceTimersByTimeAsync(10_000);
  if (!(await controller.settle())) return ["not settled"];
  const other = outside.otherDevice(path);
  const { binder } = await other.getManifest();
  const scenes = binder.filter((node) => node.kind === "text" && !isDeleted(node));
  const documents = await Promise.all(scenes.map(({ id }) => other.loadDocument(id).catch(() => null)));
  const book = new Set(documents.flatMap((document) => contentPlainText(document?.content ?? docFrom()).split(/\s/)));
  return [...written].filter((word) => !book.has(word));
}

function dice(seed: number): (sides: number) => number {
  let state = seed * 7919;
  return (sides) => {
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
}
