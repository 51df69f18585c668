import {
  contentPlainText,
  createNode,
  type DamagedRecords,
  docFrom,
  findNode,
  findRoot,
  isDeleted,
  LocalFolderStore,
  MemoryFiles,
  type ProjectManifest,
  setNodeInfo,
  trashNode,
} from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";
import { noticeText } from "./project/noticeText";
import { earlyParagraph } from "./project/sceneText";

const NOVEL = { "I/Uno": ["uno"], "I/Dos": ["dos"], "II/Tres": ["tres"] };

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

test("a pause in typing saves the scene alone; the outline with its counts follows later", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const { loadKey } = getState().editing ?? {};
  const others = getState().manifest?.binder.filter((node) => node.title !== "Uno");

  type("uno más");
  await vi.advanceTimersByTimeAsync(700);
  type("uno más uno");
  expect(getState()).toMatchObject({ saveState: "pending", words: 3 });
  await vi.advanceTimersByTimeAsync(150);
  expect(outside.callsOf("saveDocument")).toHaveLength(0);

  const release = outside.holding("saveDocument");
  await vi.advanceTimersByTimeAsync(100);
  expect(getState().saveState).toBe("saving");
  type("uno más uno, dos"); // while the disk is slow
  release();
  await vi.advanceTimersByTimeAsync(0);
  expect(getState().saveState).toBe("pending");
  expect(await savedTextOf("Uno")).toBe("uno más uno");
  await vi.advanceTimersByTimeAsync(800);
  expect(await savedTextOf("Uno")).toBe("uno más uno, dos");
  expect(getState()).toMatchObject({ saveState: "saved", editing: { loadKey, record: { rev: 3 } } });

  expect(outside.callsOf("saveManifest")).toHaveLength(0);
  await vi.advanceTimersByTimeAsync(5000);
  expect(outside.callsOf("saveManifest")).toHaveLength(1);
  const { binder = [] } = getState().manifest ?? {};
  expect(findNode(binder, idOf("Uno")).words).toBe(4);
  expect(binder.filter((node) => node.title !== "Uno").every((node, i) => node === others?.[i])).toBe(true);
});

test("what could not be saved is saved whatever scene is open, and is there when the author comes back", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const works = outside.failing("saveDocument");
  type("uno, escrito con el disco lleno");
  await vi.advanceTimersByTimeAsync(800);
  expect(getState()).toMatchObject({ saveState: "error", notice: { key: "notice.saveFailed" } });

  await controller.select(idOf("Dos"));
  await vi.advanceTimersByTimeAsync(0);
  expect(getState()).toMatchObject({ saveState: "error", editing: { nodeId: idOf("Dos") } });
  await controller.select(idOf("Uno"));
  expect(contentPlainText(controller.currentContent() ?? docFrom())).toBe("uno, escrito con el disco lleno");

  await controller.select(idOf("Dos"));
  works();
  await vi.advanceTimersByTimeAsync(3000);
  expect(await savedTextOf("Uno")).toBe("uno, escrito con el disco lleno");
  expect(await savedTextOf("Dos")).toBe("dos");
  expect(getState()).toMatchObject({ saveState: "saved", notice: null });
});

test("a new scene gets into the outline on the disk although the author writes on without a pause", async () => {
  const { outside, controller, getState, type } = await openNovel(NOVEL);
  const works = outside.failing("saveManifest");
  controller.addNode("text");
  await vi.advanceTimersByTimeAsync(0);
  for (let word = 1; word <= 10; word++) {
    type("y ".repeat(word));
    await vi.advanceTimersByTimeAsync(250);
  }
  expect(getState()).toMatchObject({ saveState: "error", notice: { key: "notice.saveFailed" } });
  works();
  for (let word = 11; word <= 15; word++) {
    type("y ".repeat(word));
    await vi.advanceTimersByTimeAsync(250);
  }
  expect((await outside.otherDevice().getManifest()).binder.at(-1)?.title).toBe("Escena nueva");
  expect(getState()).toMatchObject({ saveState: "pending", notice: null });
});

test("each change goes to the scene it was made in", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const first = getState().editing?.loadKey;
  const release = outside.holding("loadDocument");
  const opening = controller.select(idOf("Dos"));
  type("uno, mientras se abre la otra");
  release();
  await opening;
  type("uno, al irse el editor", first);
  type("dos, ya en la suya");
  await vi.advanceTimersByTimeAsync(800);
  expect(await savedTextOf("Uno")).toBe("uno, al irse el editor");
  expect(await savedTextOf("Dos")).toBe("dos, ya en la suya");
});

test("a scene that cannot be read leaves no other one open under its name", async () => {
  const { outside, controller, getState, idOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const works = outside.failing("loadDocument");
  await controller.select(idOf("Dos"));
  expect(getState()).toMatchObject({ selectedId: idOf("Dos"), editing: null, loading: "failed" });
  expect(getState().notice?.key).toBe("notice.loadFailed");
  works();
  await vi.advanceTimersByTimeAsync(3000); // as a disk that is plugged in again
  expect(getState()).toMatchObject({ editing: { nodeId: idOf("Dos") }, loading: "done", notice: null });
});

test("what fails on a full disk is told with its reason, and is not pushed aside by texts that are tried again", async () => {
  const { outside, controller, getState, idOf, type } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const works = outside.failing("saveDocument");
  type("uno más");
  await vi.advanceTimersByTimeAsync(800);
  expect(noticeText(getState().notice ?? { key: "notice.open" })).toMatch(/se reintentará solo\. Motivo: Disco lleno$/);
  await controller.createFicha("character", "Inés");
  await vi.advanceTimersByTimeAsync(7000);
  expect(getState().notice?.key).toBe("notice.fichaFailed");
  works();
  await controller.createFicha("character", "Inés");
  expect(getState().notice).toBeNull();
});

test("a scene whose text is not on this computer gets no empty page before the author begins anew", async () => {
  const { outside, controller, getState, idOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  controller.addNode("text");
  await vi.advanceTimersByTimeAsync(0);
  expect(getState()).toMatchObject({ editing: { record: { rev: 0 } }, notice: null });
  for (const place of ["docs", ".backups/docs"]) {
    const name = place === "docs" ? `${idOf("Dos")}.json` : idOf("Dos");
    await outside.files.remove(`/libros/El faro.marlevo/${place}/${name}`);
  }
  const keptFromCrash = () => outside.callsOf("keepUnsaved").at(-1)?.[0].texts.length;
  const letItAnswer = outside.holding("loadDocument");
  const opening = controller.select(idOf("Dos"));
  controller.earlyTextChanged(idOf("Dos"), () => earlyParagraph(docFrom("y más"), 0));
  await vi.advanceTimersByTimeAsync(200);
  expect(keptFromCrash()).toBe(1);
  letItAnswer();
  await opening;
  expect(getState()).toMatchObject({ selectedId: idOf("Dos"), editing: null, loading: "elsewhere" });
  expect(keptFromCrash()).toBe(0);
  await controller.beginAnew();
  expect(getState()).toMatchObject({ editing: { nodeId: idOf("Dos"), record: { rev: 0 } }, loading: "done" });
});

test("the author is told in which scenes a few sentences may be missing", async () => {
  const { host, controller, getState, idOf } = await openNovel({ ...NOVEL, "II/Cuatro": ["cuatro"], "II/Cinco": [""] });
  const dos = idOf("Dos");
  let hear = (_damaged: DamagedRecords) => {};
  const tell = (restoredFromBackup: string[], lostScenes: string[] = [], lostRecords: string[] = []) =>
    hear({ restoredFromBackup, lostScenes, lostRecords });
  host.onRestored = (listener) => {
    hear = listener;
    return () => {};
  };
  await controller.init();
  tell([idOf("Tres"), "una-nota", idOf("Uno")]);
  expect(getState().notice?.values).toEqual({ scenes: "«Uno» y «Tres»" });
  tell(["Uno", "Dos", "Tres", "Cuatro", "Cinco"].map(idOf));
  expect(getState().notice?.values).toEqual({ scenes: "«Uno», «Dos», «Tres» y 2 más" });
  tell(["una-nota"]);
  expect(getState().notice).toMatchObject({ key: "notice.restoredFromBackup" });
  tell([idOf("Tres")], [idOf("Uno")]);
  expect(getState().notice).toMatchObject({
    key: "notice.lostScenes",
    values: { scenes: "«Uno»", others: expect.stringContaining("«Tres»") },
  });
  tell([], [], ["layout/1.json", "notes/1.json", "layout/2.json"]);
  expect(getState().notice).toMatchObject({
    key: "notice.lostRecords",
    values: { records: "2 libros de Maquetar y una nota" },
  });

  await controller.closeProject();
  tell([dos]); // the next project is open in the back end, and not here yet
  await controller.openRecent(getState().recents[0]?.path ?? "");
  expect(getState().notice?.values).toEqual({ scenes: "«Dos»" });
  tell([dos]);
  await controller.closeProject();
  await controller.openRecent(getState().recents[0]?.path ?? "");
  expect(getState().notice).toBeNull();
});

test("when a scene was written elsewhere too, both texts stay, and so does all that happened meanwhile", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const other = outside.otherDevice();
  await other.saveDocument({ ...(await other.loadDocument(idOf("Uno"))), content: docFrom("uno de otro lado") }, 1);
  type("uno de aquí");
  const release = outside.holding("loadDocument");
  await vi.advanceTimersByTimeAsync(800);
  controller.rename(idOf("Tres"), "Tres, con otro nombre");
  type("uno de aquí, hasta el final");
  release();
  await vi.advanceTimersByTimeAsync(800); // the next pause

  expect(getState()).toMatchObject({ notice: { key: "notice.conflict" }, editing: { isLocked: false }, words: 4 });
  expect(contentPlainText(controller.currentContent() ?? docFrom())).toBe("uno de otro lado");
  expect(await savedTextOf("Uno")).toBe("uno de otro lado");
  expect(await savedTextOf("Uno (copia en conflicto)")).toBe("uno de aquí, hasta el final");
  expect(idOf("Tres, con otro nombre")).toBeTruthy();

  type("uno de otro lado, y sigue"); // the author goes on in the version of the disk
  await vi.advanceTimersByTimeAsync(800);
  expect(await savedTextOf("Uno")).toBe("uno de otro lado, y sigue");
});

test("an older file that another program puts in place of the open scene's gives way to the text on the screen", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const file = `/libros/El faro.marlevo/docs/${idOf("Uno")}.json`;
  const older = await outside.files.readText(file);
  type("uno, que es el primero");
  await vi.advanceTimersByTimeAsync(900);
  const scenes = getState().manifest?.binder.length;
  await outside.files.writeTextAtomic(file, older);
  await controller.lookAtDisk();
  expect(await savedTextOf("Uno")).toBe("uno, que es el primero");
  expect(getState()).toMatchObject({ notice: null, saveState: "saved" });
  expect(getState().manifest?.binder).toHaveLength(scenes ?? 0);
});

test.each([
  ["comes back", { Uno: "uno\ndos\ntres, y más" }],
  ["types on at once", { Uno: "uno\ndos\ntres", "Uno (copia en conflicto)": "uno\ndo, y más" }],
])(
  "the rest of a scene that was opened when half of its file had come stays when the author %s",
  async (how, texts) => {
    const { outside, controller, idOf, type, savedTextOf } = await openNovel({ "I/Uno": ["uno", "dos", "tres"] });
    const shown = () => contentPlainText(controller.currentContent() ?? docFrom());
    const file = `/libros/El faro.marlevo/docs/${idOf("Uno")}.json`;
    const whole = await outside.files.readText(file);
    await outside.files.remove("/libros/El faro.marlevo/.backups"); // no copy has come yet either
    await outside.files.writeTextAtomic(file, whole.slice(0, whole.indexOf("dos") + 2));
    await controller.select(idOf("Uno"));
    expect(shown()).toBe("uno\ndo");
    await outside.files.writeTextAtomic(file, whole);
    if (how === "comes back") await controller.lookAtDisk();
    type(`${shown()}, y más`);
    await vi.advanceTimersByTimeAsync(2000);
    for (const [title, text] of Object.entries(texts)) expect(await savedTextOf(title)).toBe(text);
  },
);

test("of the texts that a shared drive puts in place of a scene and beside it, each is there once when the author comes back", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  type("uno de aquí");
  await vi.advanceTimersByTimeAsync(900);
  const file = `/libros/El faro.marlevo/docs/${idOf("Uno")}`;
  const ours = await outside.files.readText(`${file}.json`);
  const textFrom = (words: string) =>
    JSON.stringify({ ...JSON.parse(ours), updatedAt: "2027-01-01T00:00:00.000Z", content: docFrom(words) });
  const copies = () => getState().manifest?.binder.filter(({ title }) => title === "Uno (copia en conflicto)") ?? [];
  await outside.files.writeTextAtomic(`${file}.json`, textFrom("uno de allá"));
  await outside.files.writeTextAtomic(`${file} (1).json`, ours);
  const others = new MemoryFiles(); // the drive has put the same there, and its author comes back at this moment, too
  for (const path of ["/libros/El faro.marlevo/project.json", `${file}.json`, `${file} (1).json`]) {
    await others.writeTextAtomic(path, await outside.files.readText(path));
  }
  const laptop = new LocalFolderStore(others, "/libros/El faro.marlevo", { heartbeatMs: 0 });
  const [madeThere] = await laptop.takeInCopies();
  await controller.lookAtDisk();
  expect(copies().map(({ id }) => `docs/${id}.json`)).toEqual([madeThere]);
  expect([await savedTextOf("Uno"), await savedTextOf("Uno (copia en conflicto)")]).toEqual([
    "uno de allá",
    "uno de aquí",
  ]);

  await outside.files.writeTextAtomic(`${file}-DESKTOP-AB12.json`, textFrom("uno de un tercero"));
  await controller.lookAtDisk();
  expect(copies()).toHaveLength(1);
  expect(await savedTextOf("Uno (copia en conflicto)")).toBe("uno de aquí\nuno de un tercero");
  expect(getState()).toMatchObject({ notice: { key: "notice.copiesBeside" }, editing: { nodeId: idOf("Uno") } });
  expect(
    (await outside.files.list("/libros/El faro.marlevo/docs")).filter((name) => !/^\w+\.json$/.test(name)),
  ).toEqual([]);

  const scene = await outside.otherDevice().loadDocument(idOf("Uno"));
  await outside.otherDevice().saveDocument({ ...scene, content: docFrom("uno de un cuarto") }, scene.rev);
  type("uno de un tercero\ny dos"); // the first line lies there already
  await vi.advanceTimersByTimeAsync(2000);
  expect(await savedTextOf("Uno (copia en conflicto)")).toBe("uno de aquí\nuno de un tercero\ny dos");
});

test("a scene that a shared drive brings with another outline is in the list when the author comes back", async () => {
  const { outside, controller, getState } = await openNovel(NOVEL);
  const elsewhere = outside.otherDevice();
  const outline = await elsewhere.getManifest();
  const parentId = findRoot(outline.binder, "manuscript").id;
  const { binder } = createNode(outline.binder, { kind: "text", title: "Del portátil", parentId });
  const saved = await elsewhere.saveManifest({ ...outline, binder }, outline.rev);
  const file = "/libros/El faro.marlevo/project.json";
  const whole = await outside.files.readText(file);
  await outside.files.writeTextAtomic(file, whole.slice(0, 99)); // it is still arriving
  await controller.lookAtDisk();
  await controller.settle();
  expect(getState().notice).toBeNull();
  await outside.files.writeTextAtomic(file, whole);
  await controller.lookAtDisk();
  await controller.settle();
  expect(getState().manifest?.binder.map(({ title }) => title)).toContain("Del portátil");
  expect((await elsewhere.getManifest()).rev).toBe(saved.rev); // or two computers would answer each other for ever
});

test.each(["has put the author's beside it", "brings that only later"])(
  "both synopses stay when a shared drive swaps the outline under an author who writes on, and %s",
  async (how) => {
    const { outside, controller, getState, idOf } = await openNovel(NOVEL);
    const file = "/libros/El faro.marlevo/project";
    const before = await outside.otherDevice().getManifest();
    const describe = (outline: ProjectManifest, synopsis: string) => ({
      ...outline,
      rev: outline.rev + 2,
      binder: setNodeInfo(outline.binder, idOf("Uno"), { synopsis }),
    });
    await vi.advanceTimersByTimeAsync(1000);
    const theirs = describe(describe(before, "Bruno"), "Bruno baja.");
    controller.setNodeInfo(idOf("Uno"), { synopsis: "Ana sube." });
    await vi.advanceTimersByTimeAsync(1000);
    controller.addNode("text");
    await controller.settle();
    const ours = await outside.files.readText(`${file}.json`);
    const putBeside = () => outside.files.writeTextAtomic(`${file} (1).json`, ours);
    if (how.startsWith("has")) await putBeside();
    await outside.files.writeTextAtomic(`${file}.json`, JSON.stringify(theirs));

    controller.setNodeInfo(idOf("Dos"), { status: "draft" });
    await controller.settle();
    if (how.startsWith("brings")) await putBeside();
    await controller.lookAtDisk();
    await controller.settle();
    const { synopsis } = findNode(getState().manifest?.binder ?? [], idOf("Uno"));
    expect(synopsis?.split("\n\n").sort()).toEqual(["Ana sube.", "Bruno baja."]);
  },
);

test("what was written elsewhere in other places of a scene joins what is typed here, with the next pause", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  type("uno\ndos\ntres");
  await vi.advanceTimersByTimeAsync(800);
  const other = outside.otherDevice();
  for (const [word, theirs] of [
    ["tres", "uno de allá"],
    ["tres y", "uno de allá, ya"],
    ["tres y cuatro", "uno de allá"],
  ] as const) {
    const scene = await other.loadDocument(idOf("Uno"));
    const [, ...rest] = contentPlainText(scene.content).split("\n");
    await other.saveDocument({ ...scene, content: docFrom(theirs, ...rest) }, scene.rev);
    type(`uno\ndos\n${word}`);
    await vi.advanceTimersByTimeAsync(700);
    expect(contentPlainText(controller.currentContent() ?? docFrom())).toContain(word);
  }
  await vi.advanceTimersByTimeAsync(1600);
  expect(contentPlainText(controller.currentContent() ?? docFrom())).toBe("uno de allá\ndos\ntres y cuatro");
  expect(await savedTextOf("Uno")).toBe("uno de allá\ndos\ntres y cuatro");
  expect(getState()).toMatchObject({ notice: null, words: 7 });
  expect(getState().manifest?.binder.filter(({ title }) => title.includes("copia en conflicto"))).toEqual([]);
});

test("what was on its way here when the author opened the scene stands before what is added at its end", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  const other = outside.otherDevice();
  const scene = await other.loadDocument(idOf("Uno"));
  const opened = Date.now() + 60_000;
  vi.setSystemTime(opened);
  await controller.select(idOf("Uno"));
  type("uno\nde noche");
  vi.setSystemTime(opened - 30_000);
  await other.saveDocument({ ...scene, content: docFrom("otro", "de tarde") }, scene.rev);
  vi.setSystemTime(opened);
  await vi.advanceTimersByTimeAsync(2000);
  expect(await savedTextOf("Uno")).toBe("otro\nde tarde\nde noche");
  expect(getState()).toMatchObject({ notice: null });
});

test("while two devices write in one scene no key is lost, no word is torn apart, and one copy gathers it all", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const other = outside.otherDevice();
  const typed: string[] = [];
  for (let round = 1; round <= 4; round++) {
    const scene = await other.loadDocument(idOf("Uno"));
    const theirs = docFrom(...contentPlainText(scene.content).split("\n"), `de allá ${round}`);
    await other.saveDocument({ ...scene, content: theirs }, scene.rev);
    const before = contentPlainText(controller.currentContent() ?? docFrom());
    for (let key = 1; key <= 30; key++) {
      type(`${before}\n${"x".repeat(key)}${round}`);
      await vi.advanceTimersByTimeAsync(100);
      expect(getState().editing?.isLocked).toBe(false);
    }
    typed.push(`${"x".repeat(30)}${round}`);
    await vi.advanceTimersByTimeAsync(1600);
    expect(contentPlainText(controller.currentContent() ?? docFrom())).toBe(contentPlainText(theirs));
  }
  const copies = getState().manifest?.binder.filter((node) => node.title.includes("copia en conflicto"));
  expect(copies).toMatchObject([{ words: 5 }]);
  expect(await savedTextOf("Uno (copia en conflicto)")).toBe(["uno", ...typed].join("\n"));
});

test.each([
  ["deleted", null, ["uno y todo lo demás"]],
  ["set back", "uno", ["uno", "uno y todo lo demás"]],
  ["written on elsewhere", "uno y todo lo demás, y más", ["uno y todo lo demás, y más"]],
])("an open scene whose file was %s loses nothing, though nobody types in it again", async (_what, theirs, texts) => {
  for (const leave of ["focus", "other scene", "close"]) {
    const { outside, controller, getState, idOf, type } = await openNovel(NOVEL);
    const [path = "", id] = [getState().recents[0]?.path, idOf("Uno")];
    await controller.select(id);
    type("uno y todo lo demás");
    await vi.advanceTimersByTimeAsync(800);
    const file = `${path}/docs/${id}.json`;
    const record = JSON.parse(await outside.files.readText(file));
    const content = docFrom(theirs ?? "");
    if (theirs === null) await outside.files.remove(file);
    else await outside.files.writeTextAtomic(file, JSON.stringify({ ...record, content, updatedAt: "2026-02-28" }));

    if (leave === "focus") await controller.lookAtDisk();
    if (leave === "other scene") await controller.select(idOf("Dos"));
    if (leave === "close") await controller.closeProject();
    await vi.advanceTimersByTimeAsync(100);
    const disk = outside.otherDevice(path);
    const { binder } = await disk.getManifest();
    const scenes = binder.filter((node) => node.title.startsWith("Uno"));
    const found = await Promise.all(scenes.map(async (node) => (await disk.loadDocument(node.id)).content));
    expect(found.map(contentPlainText), leave).toEqual(texts);
  }
});

test("a save that never returns is told, and taken back when it does", async () => {
  const { outside, controller, getState, idOf, type } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  const release = outside.holding("saveDocument");
  for (let second = 0; second < 10; second++) {
    expect(getState().notice).toBeNull();
    type("y ".repeat(second));
    await vi.advanceTimersByTimeAsync(1000);
  }
  type("y sigue");
  expect(getState()).toMatchObject({ notice: { key: "notice.saveFailed" }, saveState: "error" });
  release();
  await vi.advanceTimersByTimeAsync(900);
  expect(getState()).toMatchObject({ notice: null, saveState: "saved" });
  for (let second = 0; second < 30; second++) {
    type("y ".repeat(second));
    await vi.advanceTimersByTimeAsync(500);
  }
  expect(getState().notice).toBeNull();
});

test("a scene that another device throws away while the author writes in it stays, also when they have gone on to another", async () => {
  const { outside, controller, getState, idOf, type } = await openNovel(NOVEL);
  const disk = outside.otherDevice();
  const trashThere = async (title: string) => {
    const manifest = await disk.getManifest();
    await disk.saveManifest({ ...manifest, binder: trashNode(manifest.binder, idOf(title)) }, manifest.rev);
  };
  await controller.select(idOf("Uno"));
  type("uno, y algo más");
  await trashThere("Uno");
  await trashThere("Tres");
  await vi.advanceTimersByTimeAsync(1000);
  await controller.select(idOf("Dos"));
  await vi.advanceTimersByTimeAsync(5000);
  for (const { binder } of [getState().manifest, await disk.getManifest()].flatMap((known) => known ?? [])) {
    const trashed = binder.filter((node) => isDeleted(node)).map(({ title }) => title);
    expect(trashed).toEqual(["Tres"]);
  }
});

test("a scene stays also when its outline comes without it before the disk has taken what was typed there", async () => {
  const { outside, controller, getState, idOf, type } = await openNovel(NOVEL);
  const disk = outside.otherDevice();
  await controller.select(idOf("Uno"));
  const release = outside.holding("saveDocument");
  type("uno, y algo más");
  const manifest = await disk.getManifest();
  await disk.saveManifest({ ...manifest, binder: trashNode(manifest.binder, idOf("Uno")) }, manifest.rev);
  await controller.select(idOf("Dos"));
  controller.rename(idOf("Tres"), "III");
  await vi.advanceTimersByTimeAsync(0);
  release();
  await vi.advanceTimersByTimeAsync(7000);
  for (const { binder } of [getState().manifest, await disk.getManifest()].flatMap((known) => known ?? []))
    expect(findNode(binder, idOf("Uno")).deletedAt).toBeNull();

  type("dos, y fuera");
  controller.trash(idOf("Dos"));
  await vi.advanceTimersByTimeAsync(7000);
  expect(findNode((await disk.getManifest()).binder, idOf("Dos")).deletedAt).not.toBeNull();
});

test("the outline of two devices comes together, and what stayed the same is not drawn again", async () => {
  const { outside, controller, getState, idOf } = await openNovel(NOVEL);
  const other = outside.otherDevice();
  const theirs = await other.getManifest();
  const renamed = theirs.binder.map((node) =>
    node.title === "Dos" ? { ...node, title: "Dos, de allá", rev: 9 } : node,
  );
  await other.saveManifest({ ...theirs, binder: renamed }, theirs.rev);
  const before = getState().manifest?.binder.find((node) => node.title === "Uno");

  controller.rename(idOf("Tres"), "Tres, de aquí");
  const release = outside.holding("saveManifest");
  await vi.advanceTimersByTimeAsync(0);
  controller.addNode("text", idOf("II"));
  controller.setNodeInfo(idOf("Dos"), { synopsis: "de aquí" });
  release();
  await vi.advanceTimersByTimeAsync(0);
  const onDisk = (await other.getManifest()).binder.map((node) => node.title);
  expect(onDisk).toEqual(expect.arrayContaining(["Dos, de allá", "Tres, de aquí", "Escena nueva"]));
  expect(getState().manifest?.binder.map((node) => node.title)).toEqual(onDisk);
  expect(findNode((await other.getManifest()).binder, idOf("Dos, de allá")).synopsis).toBe("de aquí");
  expect(getState().manifest?.binder.find((node) => node.title === "Uno")).toBe(before);
});

test("nothing is closed or switched while something is unsaved, not even what a text box still holds", async () => {
  const { host, outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  const path = getState().recents[0]?.path ?? "";
  const otherPath = await outside.addNovel("Otra");
  await controller.openRecent(path);
  await controller.select(idOf("Uno"));
  const done = controller.registerTextBox(() => controller.setNodeInfo(idOf("Uno"), { synopsis: "A medias" }));
  const note = controller.notes.addNote(idOf("Uno"));
  const works = ["saveDocument", "saveNote", "saveManifest"].map((call) => outside.failing(call as "saveNote"));
  type("la última frase");
  void controller.notes.updateNote(note.id, { text: "No olvidar" });

  await controller.closeProject();
  await controller.openRecent(otherPath);
  expect(await outside.closeWindow()).toBe("unsaved");
  expect(await controller.security.exportDocx(null)).toHaveProperty("failure");
  expect(getState()).toMatchObject({ screen: "project", busy: false, manifest: { title: "El faro" } });
  expect(getState()).toMatchObject({ notice: { kind: "error" }, editing: { isLocked: false } });

  for (const work of works) work();
  expect(await outside.closeWindow()).toBe("saved");
  expect(getState().editing?.isLocked).toBe(true);
  expect(await savedTextOf("Uno")).toBe("la última frase");
  expect(await host.listNotes()).toMatchObject([{ text: "No olvidar" }]);
  expect((await outside.otherDevice().getManifest()).binder.find((node) => node.title === "Uno")?.synopsis).toBe(
    "A medias",
  );
  done();
  await controller.closeProject();
  expect(getState()).toMatchObject({ screen: "home", manifest: null, notes: [] });
});

test("a copy that keeps the closing project or window waiting is named, for all is saved", async () => {
  const { outside, controller, getState } = await openNovel(NOVEL);
  expect(await outside.closeWindow()).toBe("saved");
  await vi.advanceTimersByTimeAsync(1000);
  expect(getState().isMakingLastCopy).toBe(true);
  outside.staysOpen();
  expect(getState().isMakingLastCopy).toBe(false);

  const release = outside.holding("closeProject");
  const closing = controller.closeProject();
  await vi.advanceTimersByTimeAsync(1000);
  expect(getState()).toMatchObject({ screen: "home", isMakingLastCopy: true });
  release();
  await closing;
  expect(getState().isMakingLastCopy).toBe(false);
});

test("when the disk takes too long to close the window, the author writes on", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel(NOVEL);
  await controller.select(idOf("Uno"));
  type("uno y dos");
  const release = outside.holding("saveDocument");
  const closing = outside.closeWindow();
  await vi.advanceTimersByTimeAsync(9000);
  expect(getState()).toMatchObject({ notice: null, editing: { isLocked: true } });
  outside.staysOpen();
  expect(getState()).toMatchObject({ notice: { key: "notice.saveFailed" }, editing: { isLocked: false } });
  release();
  expect(await closing).toBe("saved");
  expect(getState()).toMatchObject({ notice: null, editing: { isLocked: false } });
  expect(await savedTextOf("Uno")).toBe("uno y dos");
});
