import {
  contentPlainText,
  createMeta,
  docFrom,
  newDocumentRecord,
  outlineRows,
  type SceneContent,
} from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";
import { takeOffer } from "./takeOffer";

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

const LONG_SCENE = { "I/Todo": ["antes", "# Alba", "amanece", "# Ocaso", "anochece"], "I/Después": ["fin"] };

/** With a note in its last chapter. */
async function openLongScene() {
  const novel = await openNovel(LONG_SCENE);
  const { controller, getState, idOf } = novel;
  await controller.select(idOf("Todo"));
  const note = controller.notes.addNote(idOf("Todo"), "¿Mejor de noche?");
  const text = docFrom("antes", "# Alba", "amanece", "# Ocaso", "anochece");
  const marker = { type: "paragraph", content: [{ type: "noteMarker", attrs: { noteId: note.id } }] };
  const marked = { ...text, content: [...text.content, marker] };
  controller.documentChanged(getState().editing?.loadKey ?? 0, () => marked, 5);
  return novel;
}

test("a scene becomes several chapters behind it, with their notes", async () => {
  const { controller, getState, idOf, type, savedTextOf } = await openLongScene();
  controller.requestSplit();
  expect(getState().splitPlan?.sections).toEqual([
    { title: null, words: 1 },
    { title: "Alba", words: 2 },
    { title: "Ocaso", words: 2 },
  ]);
  const splitting = controller.confirmSplit();
  await vi.advanceTimersByTimeAsync(0);
  controller.rename(idOf("Después"), "Epílogo");
  await splitting;
  expect(titlesOf(getState().manifest)).toEqual(["Todo", "Alba", "Ocaso", "Epílogo"]);
  expect(await savedTextOf("Todo")).toBe("antes");
  expect(await savedTextOf("Ocaso")).toBe("Ocaso\nanochece");
  expect(getState().notes[0]?.anchor.docId).toBe(idOf("Ocaso"));
  expect(getState()).toMatchObject({ words: 1, notice: { key: "notice.splitDone", values: { count: 3 } } });
  type("antes, y nada más");
  await vi.advanceTimersByTimeAsync(800);
  expect(await savedTextOf("Todo")).toBe("antes, y nada más");
});

test("a split that is taken back gives the scene all that its chapters hold by then, and its notes", async () => {
  const { host, controller, getState, idOf, savedTextOf } = await openLongScene();
  controller.requestSplit();
  await controller.confirmSplit();
  const dawn = await host.loadDocument(idOf("Alba"));
  await host.saveDocument({ ...dawn, content: docFrom("# Alba", "clarea") }, dawn.rev);
  await controller.select(idOf("Ocaso"));
  controller.stepOutline("undo");
  await controller.settle();
  await vi.advanceTimersByTimeAsync(0);
  expect(titlesOf(getState().manifest)).toEqual(["Todo", "Después"]);
  expect(await savedTextOf("Todo")).toBe("antes\nAlba\nclarea\nOcaso\nanochece");
  const selectedId = idOf("Todo");
  expect(getState()).toMatchObject({ selectedId, notice: null, notes: [{ anchor: { docId: selectedId } }] });
});

test.each([
  ["its first chapter", "saveDocument", 1, ["Todo", "Después"]],
  ["its second chapter", "saveDocument", 2, ["Todo", "Después"]],
  ["the shorter scene", "saveDocument", 3, ["Todo", "Después"]],
  ["the outline", "saveManifest", 1, ["Todo", "Después", "Alba", "Ocaso"]],
] as const)("a split cut short while it saves %s leaves the whole scene or all its chapters", async (...story) => {
  const [_place, call, failingAt, titles] = story;
  const { outside, controller, getState, idOf, type } = await openNovel(LONG_SCENE);
  await controller.select(idOf("Todo"));
  let saves = 0;
  const cutPower = () => Promise.reject(new Error("Sin corriente"));
  const bringPowerBack = outside.before(call, () => (++saves >= failingAt ? cutPower() : undefined));
  controller.requestSplit();
  await controller.confirmSplit();
  if (call === "saveDocument") {
    expect(getState().notice?.key).toBe("notice.splitFailed");
    bringPowerBack();
    type("antes\n# Alba\namanece, y clarea\n# Ocaso\nanochece, y refresca");
    await vi.advanceTimersByTimeAsync(800);
  }

  const reopened = outside.otherDevice();
  const manifest = await reopened.open({ takeOverLock: true });
  expect(titlesOf(manifest)).toEqual(titles);
  const scenes = manifest.binder.filter((node) => node.kind === "text");
  const texts = await Promise.all(
    scenes.map(async ({ id }) => contentPlainText((await reopened.loadDocument(id)).content)),
  );
  expect(texts.join("\n").match(/anochece/g)).toHaveLength(1);
  expect(await reopened.open({ takeOverLock: true })).toEqual(manifest);
});

test("a chapter that the disk took before it told of a failure doesn't stand twice after a split", async () => {
  const { outside, controller, idOf, type } = await openNovel(LONG_SCENE);
  const { files } = outside;
  await controller.select(idOf("Todo"));
  const write = files.writeBytesAtomic.bind(files);
  const known = await files.list("/libros/El faro.marlevo/docs");
  files.writeBytesAtomic = async (path, bytes) => {
    const version = await write(path, bytes);
    if (!path.includes("/docs/") || path.includes("/.backups/") || known.some((name) => path.endsWith(name)))
      return version;
    files.writeBytesAtomic = write;
    throw Object.assign(new Error("EIO"), { code: "EIO" });
  };
  controller.requestSplit();
  await controller.confirmSplit();
  type("antes\n# Alba\namanece, y clarea\n# Ocaso\nanochece");
  await vi.advanceTimersByTimeAsync(800);
  expect(titlesOf(await outside.otherDevice().open({ takeOverLock: true }))).toEqual(["Todo", "Después"]);
});

test.each(["a split", "its way back"])("a window that breaks down during %s leaves no chapter twice", async (job) => {
  const { host, outside, controller, idOf, type } = await openNovel(LONG_SCENE);
  await controller.select(idOf("Todo"));
  if (job !== "a split") {
    controller.requestSplit();
    await controller.confirmSplit();
    await vi.advanceTimersByTimeAsync(800);
    outside.before("saveManifest", () => new Promise(() => {}));
    controller.stepOutline("undo");
  } else {
    let saves = 0;
    outside.before("saveDocument", () => (++saves > 1 ? new Promise(() => {}) : undefined));
    controller.requestSplit();
    void controller.confirmSplit();
    await vi.advanceTimersByTimeAsync(0);
    type("antes\n# Alba\namanece, y clarea\n# Ocaso\nanochece");
  }
  await vi.advanceTimersByTimeAsync(400);
  const { manifest } = await host.openProject("/libros/El faro.marlevo");
  expect(titlesOf(manifest)).toEqual(["Todo", "Después"]);
});

test("after a crash the outline hears of a split that was taken back, and keeps a chapter that came back or was written in elsewhere", async () => {
  const { outside, controller, getState, idOf } = await openNovel(LONG_SCENE);
  async function splitAndTakeBack(): Promise<string> {
    await controller.select(idOf("Todo"));
    controller.requestSplit();
    await controller.confirmSplit();
    const chapter = getState().manifest?.binder.findLast(({ title }) => title === "Ocaso")?.id ?? "";
    await vi.advanceTimersByTimeAsync(800);
    controller.stepOutline("undo");
    await vi.advanceTimersByTimeAsync(800);
    return chapter;
  }
  async function titlesAfterCrash(): Promise<readonly string[]> {
    await vi.advanceTimersByTimeAsync(120_000); // so long that nobody waits for whoever had it open
    return titlesOf(await outside.otherDevice().open());
  }
  controller.restore(await splitAndTakeBack());
  await controller.settle();
  expect(await titlesAfterCrash()).toEqual(["Todo", "Ocaso", "Después"]);
  let saves = 0;
  outside.before("saveManifest", () => (++saves > 1 ? Promise.reject(new Error("Sin corriente")) : undefined));
  const chapter = await splitAndTakeBack();
  const scene = await outside.otherDevice().loadDocument(chapter);
  const fromTheTrain = {
    ...scene,
    content: docFrom("# Ocaso", "anochece, y refresca"),
    updatedAt: new Date(0).toISOString(),
  };
  await outside.files.writeTextAtomic(`/libros/El faro.marlevo/docs/${chapter}.json`, JSON.stringify(fromTheTrain));
  expect(await titlesAfterCrash()).toEqual(["Todo", "Ocaso", "Ocaso", "Después"]);
});

test.each([
  ["comes late, the book is whole in the end", "anochece", ["Todo", "Después"]],
  ["is an older one, no word of the chapters goes", "anochece, y refresca", ["Todo", "Después", "Ocaso"]],
])("when the rest of a split %s", async (_story, dusk, titles) => {
  const { outside, controller, idOf, type } = await openNovel(LONG_SCENE);
  const { files } = outside;
  const rest = [`docs/${idOf("Todo")}.json`, "project.json"].map((name) => `/libros/El faro.marlevo/${name}`);
  const read = () => Promise.all(rest.map((file) => files.readText(file)));
  async function openWith(texts: readonly string[]): Promise<readonly string[]> {
    for (const [i, file] of rest.entries()) await files.writeTextAtomic(file, texts[i] ?? "");
    return titlesOf(await outside.otherDevice().open({ takeOverLock: true }));
  }
  await controller.select(idOf("Todo"));
  const before = await read();
  type(`antes\n# Alba\namanece\n# Ocaso\n${dusk}`);
  controller.requestSplit();
  await controller.confirmSplit();
  await controller.settle();
  const after = await read();
  expect(await openWith(before)).toEqual(titles);
  expect(await openWith(after)).toEqual(["Todo", "Alba", "Ocaso", "Después"]);
  const there = outside.otherDevice();
  await there.getManifest();
  const chapter = await there.loadDocument(idOf("Ocaso"));
  expect([contentPlainText(chapter.content), chapter.deletedAt]).toEqual([`Ocaso\n${dusk}`, null]);
});

test("a replacement in the whole book is taken back at once, but for a scene that was written in since", async () => {
  const { controller, getState, idOf, type, savedTextOf } = await openNovel({
    Uno: ["Ana y María."],
    Dos: ["Ana baja."],
    Tres: ["Ana sube."],
    Cuatro: ["María."],
  });
  await controller.select(idOf("Uno"));
  const { replacer } = controller;
  replacer.open({ find: "Ana", replaceWith: "María" });
  await vi.advanceTimersByTimeAsync(0);
  await replacer.apply();
  replacer.close();
  await controller.select(idOf("Tres"));
  type("María sube despacio.");
  expect(getState().notice).toMatchObject({ key: "notice.replaced", values: { find: "Ana", scenes: 3 } });
  takeOffer(controller);
  await vi.waitFor(() => expect(getState().notice?.key).toBe("notice.replaceKept"));
  const titles = ["Uno", "Dos", "Tres", "Cuatro"];
  expect(await Promise.all(titles.map(savedTextOf))).toEqual([
    "Ana y María.",
    "Ana baja.",
    "María sube despacio.",
    "María.",
  ]);
  expect(getState().notice?.values).toEqual({ scenes: 2, kept: "«Tres»" });
});

test("restoring a version saves today's words first, and touches no other scene", async () => {
  const { host, outside, controller, getState, idOf, type, savedTextOf } = await openNovel();
  const [scene, other] = [idOf("La libreta"), idOf("Marea baja")];
  await controller.select(scene);
  const version = newDocumentRecord(scene, docFrom("Así era."));
  expect(await controller.restoreVersion(other, version, "Antes")).toBe(false);
  expect(await controller.snapshotNow(other)).toBeNull();

  type("Palabras de hoy");
  const { loadKey = 0 } = getState().editing ?? {};
  expect(await controller.restoreVersion(scene, version, "Antes de volver")).toBe(true);
  type("Palabras de hoy, una más", loadKey); // a late word of the text that was replaced
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await savedTextOf("La libreta")).toBe("Así era.");
  expect(getState()).toMatchObject({ words: 2 });
  expect(getState().editing?.loadKey).toBeGreaterThan(loadKey);
  const [kept] = await host.listSnapshots(scene);
  const snapshot = await host.loadSnapshot(scene, kept?.id ?? "");
  expect([kept?.label, contentPlainText(snapshot.content)]).toEqual(["Antes de volver", "Palabras de hoy"]);

  const works = outside.failing("saveDocument");
  type("Esto no cabe en el disco");
  expect(await controller.restoreSceneFromCopy(scene, version)).toBe(false);
  works();
  await vi.advanceTimersByTimeAsync(3000);
  expect(await savedTextOf("La libreta")).toBe("Esto no cabe en el disco");
});

test("a scene that is damaged beyond reading comes back from a copy", async () => {
  const { outside, controller, idOf, savedTextOf } = await openNovel();
  const scene = idOf("La libreta");
  await outside.files.writeTextAtomic(`/libros/El faro.marlevo/docs/${scene}.json`, "");
  expect(await controller.restoreSceneFromCopy(scene, newDocumentRecord(scene, docFrom("Así era.")))).toBe(true);
  expect(await savedTextOf("La libreta")).toBe("Así era.");
});

test("ideas gather in one inbox, also in one that was made by hand and never written in", async () => {
  const { controller, getState, idOf, savedTextOf } = await openNovel();
  const research = getState().manifest?.binder.find((node) => node.role === "research")?.id;
  controller.addNode("text", research);
  controller.rename(getState().renamingId ?? "", "Bandeja de ideas");
  expect(await controller.addIdea("  \n ")).toBe(false);
  expect(await Promise.all([controller.addIdea(" Un faro\nque anda "), controller.addIdea("Y habla")])).toEqual([
    true,
    true,
  ]);
  expect(await controller.loadIdeas()).toEqual(["2026-03-01 — Y habla", "2026-03-01 — Un faro que anda"]);
  expect(contentPlainText(controller.currentContent() ?? docFrom())).toBe(await savedTextOf("Bandeja de ideas"));

  controller.trash(idOf("Bandeja de ideas"));
  await Promise.all([controller.addIdea("Otra"), controller.addIdea("Y otra")]);
  expect(await controller.loadIdeas()).toHaveLength(2);
  const page = await controller.saveCreative("Sprints", " ", ["uno", " ", "dos"]);
  expect(getState().manifest?.binder.find((node) => node.id === page)).toMatchObject({ title: "Sprints", words: 2 });
  await controller.recoverSceneAsNew("a".repeat(150), newDocumentRecord(createMeta().id, docFrom("salvado")));
  expect(await savedTextOf(`${"a".repeat(100)} (recuperada)`)).toBe("salvado");
});

test("replacing in the whole book reaches the last word typed, the open editor and the names taken from texts", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel({
    "I/Uno": ["uno"],
    "I/Dos": ["sol"],
  });
  controller.addNode("text");
  await vi.advanceTimersByTimeAsync(0);
  type("# Sol de enero\nsol");
  controller.replacer.open({ find: "sol" });
  await vi.advanceTimersByTimeAsync(0);
  expect(getState().replacer).toMatchObject({ loading: false, preview: { total: 3 } });
  for (const find of ["s", "so", "sol"]) controller.replacer.setRequest({ find });
  controller.replacer.setRequest({ replaceWith: "luna" });
  await vi.advanceTimersByTimeAsync(300);
  expect(outside.callsOf("previewReplace")).toHaveLength(2);

  controller.replacer.toggleScene(idOf("Dos"));
  await controller.replacer.apply();
  expect(getState().replacer).toMatchObject({ step: "done", result: { total: 2 } });
  expect(contentPlainText(controller.currentContent() ?? docFrom())).toBe("luna de enero\nluna");
  expect(idOf("luna de enero")).toBe(getState().editing?.nodeId);
  expect(await savedTextOf("Dos")).toBe("sol");
});

test("a version that comes back takes nothing along of what another computer wrote in the same moment", async () => {
  const { host, outside, controller, idOf, type, savedTextOf } = await openNovel({ Faro: ["a", "b"] });
  const id = idOf("Faro");
  await controller.select(id);
  type("a, y más\nb");
  const there = outside.otherDevice();
  const scene = await there.loadDocument(id);
  await there.saveDocument({ ...scene, content: docFrom("a", "b", "de allá") }, scene.rev);
  void controller.restoreVersion(id, newDocumentRecord(id, docFrom("antes")), "Antes");
  await vi.advanceTimersByTimeAsync(5000);
  expect(await savedTextOf("Faro")).toBe("antes");
  const [kept] = await host.listSnapshots(id);
  const { content } = await host.loadSnapshot(id, kept?.id ?? "");
  expect(contentPlainText(content)).toBe("a, y más\nb\nde allá");
});

test("a note that is cut with its words belongs to the scene they are pasted into, and a copied one stays", async () => {
  const { outside, controller, getState, idOf } = await openNovel({ Faro: ["a"], Mar: ["b"], Puerto: ["c"] });
  const note = controller.notes.addNote(idOf("Faro"), "¿Quién?");
  const marked: SceneContent = {
    type: "doc",
    content: [{ type: "paragraph", content: [{ type: "noteMarker", attrs: { noteId: note.id } }] }],
  };
  async function ownerOnce(title: string, text: SceneContent): Promise<string | undefined> {
    await controller.select(idOf(title));
    controller.documentChanged(getState().editing?.loadKey ?? 0, () => text, 1);
    await controller.settle();
    await vi.advanceTimersByTimeAsync(0);
    return getState().notes[0]?.anchor.docId;
  }
  expect(await ownerOnce("Faro", marked)).toBe(idOf("Faro"));
  expect(await ownerOnce("Mar", marked)).toBe(idOf("Faro"));
  await ownerOnce("Faro", docFrom("a"));
  expect(await ownerOnce("Mar", { ...marked })).toBe(idOf("Mar"));
  expect(await ownerOnce("Faro", marked)).toBe(idOf("Faro")); // the cut is taken back
  expect((await outside.otherDevice().loadDocument(idOf("Mar"))).content).not.toEqual(marked);
  await ownerOnce("Faro", docFrom("a"));
  expect(await ownerOnce("Mar", marked)).toBe(idOf("Mar"));
  controller.trash(idOf("Mar"));
  expect(await ownerOnce("Puerto", marked)).toBe(idOf("Puerto"));
});

test("edits on the book's pages keep one version for a while, and don't reach the next project", async () => {
  const { host, outside, controller, getState, idOf, savedTextOf } = await openNovel({ "I/Uno": ["a", "b", "c"] });
  const id = idOf("Uno");
  await controller.select(id);
  const changeTo = (...lines: readonly string[]) => controller.changeScene(id, () => docFrom(...lines));
  expect(await changeTo("a", "B", "bis", "c")).toBe(true);
  vi.setSystemTime(Date.now() + 540_000);
  expect(await changeTo("B", "bis", "c")).toBe(true);
  expect(await savedTextOf("Uno")).toBe("B\nbis\nc");
  expect(await host.listSnapshots(id)).toHaveLength(1);
  expect(getState().words).toBe(3);

  await controller.openRecent(await outside.addNovel("Otra"));
  expect(await changeTo("Demasiado tarde")).toBe(false);
  expect(getState().notice?.key).toBe("notice.storySaveFailed");
});

test("a piece of writing on the pages is taken back without what came into its scene since, and kept as a version", async () => {
  const { host, controller, getState, idOf, savedTextOf, type } = await openNovel({ "I/Uno": ["a", "b", "c"] });
  const nodeId = idOf("Uno");
  await controller.select(nodeId);
  const [before, after] = [docFrom("a", "b", "c"), docFrom("a", "b y más", "c")];
  type("a\nb y más\nc\ny sigue");
  const back = controller.storyStep({ nodeId, before, after })();
  await vi.waitFor(async () => expect(await savedTextOf("Uno")).toBe("a\nb\nc\ny sigue"));
  expect((await host.listSnapshots(nodeId)).map(({ label }) => label)).toEqual(["Antes de deshacer en Maquetar"]);
  back?.();
  await vi.waitFor(async () => expect(await savedTextOf("Uno")).toBe("a\nb y más\nc\ny sigue"));

  type("a\nb y otra cosa\nc");
  controller.storyStep({ nodeId, before, after })();
  await vi.waitFor(() => expect(getState().notice?.key).toBe("notice.storySaveFailed"));
  expect(await savedTextOf("Uno")).toBe("a\nb y otra cosa\nc");
});

function titlesOf(manifest: { readonly binder: Parameters<typeof outlineRows>[0] } | null): string[] {
  const rows = outlineRows(manifest?.binder ?? [], null);
  return rows.flatMap(({ node }) => (node.kind === "text" ? [node.title] : []));
}
