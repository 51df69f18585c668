import { contentPlainText, docFrom } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createMemoryHost } from "../host/memoryHost";
import { createProjectController } from "./createProjectController";
import { openNovel } from "./openNovel.fixture";
import { earlyParagraph } from "./project/sceneText";

const PATH = "/libros/El faro.marlevo";
type Novel = Awaited<ReturnType<typeof openNovel>>;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

/** The author writes on while the project's disk takes nothing, and then the power goes. */
async function writesInVain() {
  const novel = await openNovel({ "I/Uno": ["uno", "dos", "tres"], "I/Dos": ["dos"] });
  const { outside, controller, idOf, type } = novel;
  await controller.select(idOf("Uno"));
  const old = controller.notes.addNote(idOf("Uno"), "Revisar");
  await vi.advanceTimersByTimeAsync(0);
  outside.files.fails = (operation, path) => operation !== "read" && path.startsWith("/libros") && "EROFS";
  type("uno\ndos\ntres, de aquí");
  await vi.advanceTimersByTimeAsync(1000);
  controller.setNodeInfo(idOf("Dos"), { synopsis: "Inés baja." });
  void controller.notes.updateNote(old.id, { text: "Revisar la luz" });
  controller.notes.addNote(idOf("Uno"), "Preguntar a Inés");
  controller.addNode("text");
  await vi.advanceTimersByTimeAsync(0);
  type("Una escena nueva");
  await vi.advanceTimersByTimeAsync(1000);
  vi.clearAllTimers();
  return novel;
}

async function startsAgain({ outside }: Novel, path = PATH) {
  const host = createMemoryHost(outside.files);
  const controller = createProjectController(host);
  await controller.openRecent(path);
  await vi.advanceTimersByTimeAsync(5000);
  return { controller, getState: controller.store.getState };
}

function repairDisk({ outside }: Novel): void {
  outside.files.fails = () => false;
}

async function readBook({ outside }: Novel, path = PATH) {
  const disk = outside.otherDevice(path);
  const scenes = (await disk.getManifest()).binder.filter((node) => node.kind === "text");
  const texts = scenes.map(async ({ id, title, synopsis }) => {
    const text = await disk.loadDocument(id).then(({ content }) => contentPlainText(content));
    return [title, text, ...(synopsis ? [synopsis] : [])].join(": ");
  });
  const notes = (await disk.listNotes()).map(({ text, resolved }) => `${resolved ? "Hecho" : "Nota"}: ${text}`);
  return [...(await Promise.all(texts)).toSorted(), ...notes.toSorted()];
}

const WRITTEN = [
  "Dos: dos: Inés baja.",
  "Escena nueva: Una escena nueva",
  "Uno: uno\ndos\ntres, de aquí",
  "Nota: Preguntar a Inés",
  "Nota: Revisar la luz",
];

test.each<[string, (novel: Novel) => unknown, readonly string[]]>([
  ["the disk is well again", repairDisk, WRITTEN],
  [
    "the disk is only well later",
    async (novel) => {
      const { getState } = await startsAgain(novel);
      expect(getState()).toMatchObject({ saveState: "error", notice: { kind: "error" } });
      vi.clearAllTimers(); // and the power goes once more
      repairDisk(novel);
    },
    WRITTEN,
  ],
  [
    "another computer wrote elsewhere in the scene, and ticked off the note",
    async (novel) => {
      repairDisk(novel);
      await writesThere(novel, "uno, de allá", "dos", "tres");
      const [note] = await novel.outside.otherDevice(PATH).listNotes();
      if (note) await novel.outside.otherDevice(PATH).saveNote({ ...note, resolved: true }, note.rev);
    },
    [
      ...WRITTEN.slice(0, 2),
      "Uno: uno, de allá\ndos\ntres, de aquí",
      "Hecho: Revisar la luz",
      "Nota: Preguntar a Inés",
    ],
  ],
  [
    "another computer wrote the same line",
    async (novel) => {
      repairDisk(novel);
      await writesThere(novel, "uno", "dos", "tres, de allá");
    },
    [
      ...WRITTEN.slice(0, 2),
      "Uno (copia en conflicto): uno\ndos\ntres, de aquí",
      "Uno: uno\ndos\ntres, de allá",
      ...WRITTEN.slice(3),
    ],
  ],
])("what the disk refused before a power cut comes back once when %s", async (_what, meanwhile, book) => {
  const novel = await writesInVain();
  await meanwhile(novel);
  for (const times of ["once", "never again"]) {
    const { controller } = await startsAgain(novel);
    expect(await readBook(novel), times).toEqual(book);
    expect(await novel.outside.files.list("/datos/unsaved")).toEqual([]);
    await controller.closeProject();
  }
});

test("it follows a project whose folder was moved, and the author hears of it", async () => {
  const novel = await writesInVain();
  repairDisk(novel);
  await novel.outside.files.rename(PATH, "/otros/El faro.marlevo");
  const { getState } = await startsAgain(novel, "/otros/El faro.marlevo");
  expect(getState().notice?.key).toBe("notice.unsavedBack");
  expect(await readBook(novel, "/otros/El faro.marlevo")).toEqual(WRITTEN);
});

const TYPED_EARLY = earlyParagraph(docFrom("y más"), 0);

test.each<[string, (novel: Novel, id: string) => unknown]>([
  [
    "that the disk would not even give",
    async ({ outside, controller, getState }, id) => {
      outside.files.fails = (_operation, path) => path.startsWith("/libros") && "EIO";
      controller.addEarlyText(id, TYPED_EARLY);
      await vi.advanceTimersByTimeAsync(1000);
      expect(getState()).toMatchObject({ saveState: "error", notice: { kind: "error" } });
    },
  ],
  [
    "that is still being read",
    ({ outside, controller }, id) => {
      outside.holding("loadDocument");
      controller.addEarlyText(id, TYPED_EARLY);
    },
  ],
  [
    "that has not opened yet",
    ({ outside, controller }, id) => {
      outside.holding("loadDocument");
      void controller.select(id);
      controller.earlyTextChanged(id, () => TYPED_EARLY);
    },
  ],
])("what was typed for a scene %s stands in it after a power cut", async (_which, type) => {
  const novel = await openNovel({ "I/Uno": ["uno"], "I/Dos": ["dos", "tres"] });
  await type(novel, novel.idOf("Dos"));
  await vi.advanceTimersByTimeAsync(300);
  vi.clearAllTimers();
  repairDisk(novel);
  for (const times of ["once", "never again"]) {
    const { controller } = await startsAgain(novel);
    expect(await readBook(novel), times).toEqual(["Dos: dos\ny más\ntres", "Uno: uno"]);
    await controller.closeProject();
  }
});

test("the last word before another scene was opened outlasts the window while the disk takes nothing", async () => {
  const novel = await openNovel({ "I/Uno": ["uno"], "I/Dos": ["dos"] });
  const { host, outside, controller, idOf, type } = novel;
  await controller.select(idOf("Uno"));
  outside.files.fails = (operation, path) => operation === "write" && path.startsWith("/libros") && "ENOSPC";
  type("uno, de");
  await vi.advanceTimersByTimeAsync(250);
  type("uno, de aquí");
  await controller.select(idOf("Dos"));
  await vi.advanceTimersByTimeAsync(1000);
  vi.clearAllTimers(); // the window breaks down, and the back end goes on
  await createProjectController(host).openRecent(PATH);
  repairDisk(novel);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await readBook(novel)).toEqual(["Dos: dos", "Uno: uno, de aquí"]);
});

test("what was typed during a long save outlasts the window, too", async () => {
  const novel = await openNovel({ "I/Uno": ["uno"] });
  const { host, outside, controller, idOf, type } = novel;
  await controller.select(idOf("Uno"));
  const release = outside.holding("saveDocument");
  type("uno, de");
  await vi.advanceTimersByTimeAsync(1000);
  type("uno, de aquí");
  await vi.advanceTimersByTimeAsync(250);
  release();
  await vi.advanceTimersByTimeAsync(50);
  vi.clearAllTimers();
  await createProjectController(host).openRecent(PATH);
  expect(await readBook(novel)).toEqual(["Uno: uno, de aquí"]);
});

async function writesThere({ outside, idOf }: Novel, ...paragraphs: string[]): Promise<void> {
  const other = outside.otherDevice(PATH);
  const scene = await other.loadDocument(idOf("Uno"));
  await other.saveDocument({ ...scene, content: docFrom(...paragraphs) }, scene.rev);
}
