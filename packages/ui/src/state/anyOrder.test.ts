import { contentPlainText, dice, docFrom, newDocumentRecord } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";
import { earlyParagraph } from "./project/sceneText";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Each story is told again by its number. */
const STORIES = Number(process.env.STORIES ?? 200);
const STEPS = 60;

test("every word is in the book in the end, whatever happens in whatever order", { timeout: 300_000 }, async () => {
  for (let story = 1; story <= STORIES; story++) expect(await wordsLostIn(story), `story ${story}`).toEqual([]);
});

const CALLS = ["saveDocument", "loadDocument", "saveManifest", "createSnapshot", "openProject"] as const;

/**
 * The disk fails and hangs, another device writes, the author types, splits, throws away, brings back, switches scenes and
 * projects. Some stories end when the author closes the window in the middle of it all, the others when there is nothing left to save.
 */
async function wordsLostIn(story: number): Promise<readonly string[]> {
  const roll = dice(story);
  const { outside, controller, getState, idOf, type } = await openNovel({ "I/A": ["a"], "I/B": ["b"], "II/C": ["c"] });
  const sceneIds = ["A", "B", "C"].map(idOf);
  const [folderId, path = ""] = [idOf("I"), getState().recents[0]?.path];
  const otherPath = await outside.addNovel("Otra");
  await controller.openRecent(path);
  for (const call of CALLS) outside.before(call, () => new Promise((answer) => setTimeout(answer, roll(30))));

  const written = new Set<string>();
  const repairs = new Set<() => void>();
  let count = 0;
  let isLeaving = false;
  let owed: readonly string[] | null = null;

  const isInNovel = () => getState().manifest?.title === "El faro";
  const anyScene = () => sceneIds[roll(sceneIds.length)] ?? "";
  const anyCall = () => CALLS[roll(CALLS.length)] ?? "saveDocument";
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
  function leave(task: () => Promise<void>): void {
    if (isLeaving) return; // the screens offer no second way out meanwhile
    isLeaving = true;
    void task().finally(() => {
      isLeaving = false;
    });
  }

  let synopsis = "";
  controller.registerTextBox(() => {
    if (isInNovel()) controller.setNodeInfo(folderId, { synopsis });
  });

  const happenings: readonly (() => unknown)[] = [
    () => write(" "),
    () => write(" "),
    () => write(" "),
    () => write("\n# "),
    () => void controller.select(anyScene()),
    () => void controller.select(anyScene()),
    () => {
      const { selectedId, editing } = getState();
      if (!selectedId || editing?.nodeId === selectedId) return;
      void controller.select(anyScene());
      controller.addEarlyText(selectedId, earlyParagraph(docFrom(newWord()), 0));
    },
    () => vi.advanceTimersByTimeAsync(roll(1500)),
    () => repairs.add(outside.failing(anyCall())),
    () => repairs.add(outside.holding(anyCall())),
    repair,
    repair,
    () => controller.rename(anyScene(), `Escena ${roll(100)}`),
    () => controller.trash(anyScene()),
    () => controller.restore(anyScene()),
    () => {
      synopsis += ` ${newWord()}`;
    },
    () => {
      controller.requestSplit();
      void controller.confirmSplit();
    },
    () => void controller.restoreSceneFromCopy(anyScene(), newDocumentRecord("", docFrom("antes"))),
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
    () => void controller.lookAtDisk(),
    () => void controller.settle(),
    () => leave(controller.closeProject),
    () => leave(() => controller.openRecent(otherPath)),
    () => {
      if (story % 2 === 0) return; // the other stories go on to the last step
      void outside.closeWindow().then((answer) => {
        if (answer === "saved") owed ??= [...written];
      });
    },
  ];
  for (let step = 0; step < STEPS && !owed; step++) {
    await vi.advanceTimersByTimeAsync(roll(20));
    if (isInNovel()) await happenings[roll(happenings.length)]?.();
    else {
      repair();
      leave(() => controller.openRecent(path));
    }
  }

  repair();
  await vi.advanceTimersByTimeAsync(10_000);
  if (!owed) {
    if (!isInNovel()) leave(() => controller.openRecent(path));
    await vi.advanceTimersByTimeAsync(1000);
    const settling = controller.settle();
    await vi.advanceTimersByTimeAsync(1000);
    if (!(await settling)) return ["not settled"];
    if (getState().saveState !== "saved") return [`still «${getState().saveState}» in the header`];
  }
  const book = new Set((await textsIn(outside.otherDevice(path))).flatMap((text) => text.split(/\s/)));
  return (owed ?? [...written]).filter((word) => !book.has(word));
}

/** With what was kept when an older version took the place of a text. */
async function textsIn(project: ReturnType<Awaited<ReturnType<typeof openNovel>>["outside"]["otherDevice"]>) {
  const { binder } = await project.getManifest();
  const texts = binder.map(({ synopsis = "" }) => synopsis);
  for (const { id } of binder.filter((node) => node.kind === "text")) {
    const replaced = (await project.listSnapshots(id)).filter(({ label }) => label?.startsWith("Antes de restaurar"));
    const documents = [project.loadDocument(id), ...replaced.map((version) => project.loadSnapshot(id, version.id))];
    for (const document of await Promise.allSettled(documents)) {
      if (document.status === "fulfilled") texts.push(contentPlainText(document.value.content));
    }
  }
  return texts;
}
