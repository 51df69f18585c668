import {
  childrenOf,
  contentPlainText,
  createMeta,
  createNode,
  docFrom,
  findNode,
  findRoot,
  liveImages,
  markDeleted,
  newBoard,
  newId,
  type ProjectManifest,
  readWritten,
  renameNode,
  setNodeInfo,
  trashNode,
  UnknownBookError,
} from "@marlevo/core";
import { beforeEach, expect, test, vi } from "vitest";
import { createStandInCloud, type Mishap, type StandInCloud } from "../../../e2e/cloud/standInCloud";
import { addScene, BOOK, type Computer, createComputer, EMAIL, PASSWORD } from "./computer.fixture";

let cloud: StandInCloud;
let desk: Computer;
let laptop: Computer;
let sceneId: string;
let laptopAheadMs: number;

const YEAR_MS = 365 * 86_400_000;

beforeEach(async () => {
  cloud = createStandInCloud({ longestPage: 3 });
  cloud.accounts.add(EMAIL, PASSWORD);
  desk = createComputer(cloud, "escritorio");
  laptopAheadMs = 0;
  laptop = createComputer(cloud, "portátil", { now: () => new Date(Date.now() + laptopAheadMs) });
  await desk.createBook("Faro");
  sceneId = await addScene(desk, "Marea");
  await desk.write(sceneId, "La marea subía.");
  await desk.signIn();
  await desk.cloud.setActiveProject(BOOK);
  await desk.cloud.setProjectSyncEnabled(true);
  await laptop.signIn();
  const [book] = await laptop.books.listCloudProjects();
  await laptop.books.pullCloudProjectToFolder(book?.projectId ?? "", BOOK);
  await laptop.store.open();
  await laptop.cloud.setActiveProject(BOOK);
  await laptop.cloud.syncNow();
});

test("a book goes up with one computer and comes down with the other", async () => {
  expect(await laptop.read("project.json")).toBe(await desk.read("project.json"));
  expect(await laptop.read(`docs/${sceneId}.json`)).toContain("La marea subía.");

  await laptop.write(sceneId, "El faro no se encendió.");
  await addScene(laptop, "Niebla");
  expect((await laptop.cloud.status()).sync).toMatchObject({ state: "idle", pendingCount: 2 });
  await laptop.cloud.syncNow();
  const result = await desk.cloud.syncNow();
  expect(result?.pulledRecords).toEqual([`docs/${sceneId}.json`, "project.json"]);
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("El faro no se encendió.");
  expect(titles(await desk.store.getManifest())).toEqual(["Marea", "Niebla"]);
  await vi.waitFor(() => expect(desk.taken).toEqual(result?.pulledRecords));

  const nothing = await desk.cloud.syncNow();
  expect(nothing).toMatchObject({ pushedRecords: [], pulledRecords: [], conflicts: [], blocked: [] });
});

test("a book is in its place only once it has come down whole", async () => {
  const tablet = createComputer(cloud, "tableta");
  await tablet.signIn();
  const { id } = await desk.store.getManifest();
  cloud.setMishap(({ url }) => (url.includes("/records/docs") ? { kind: "dropped" } : undefined));
  await expect(tablet.books.pullCloudProjectToFolder(id, BOOK)).rejects.toThrow("la descarga sigue desde ahí");
  expect(await tablet.files.list("/libros")).toEqual(["Faro.marlevo.descarga"]);

  cloud.setMishap(undefined);
  tablet.files.fails = (operation) => operation === "write" && "ENOSPC";
  await expect(tablet.books.pullCloudProjectToFolder(id, BOOK)).rejects.toThrow(
    "No se pudo descargar el proyecto: el disco está lleno. Lo que ya llegó queda guardado",
  );
  tablet.files.fails = () => undefined;

  const seen = new Set<boolean>();
  cloud.setMishap(() => {
    tablet.files.exists(BOOK).then((isThere) => seen.add(isThere));
    return undefined;
  });
  await tablet.books.pullCloudProjectToFolder(id, BOOK);
  expect([...seen]).toEqual([false]);
  expect(await tablet.files.list("/libros")).toEqual(["Faro.marlevo"]);
});

test("a long book comes down over a line that breaks, and goes on where a crash cut it off", async () => {
  const scenes = Array.from({ length: 400 }, () => newId());
  await desk.changeOutline((manifest) => {
    const parentId = findRoot(manifest.binder, "manuscript").id;
    const add = (binder: typeof manifest.binder, id: string) =>
      createNode(binder, { id, kind: "text", title: id, parentId }).binder;
    return { ...manifest, binder: scenes.reduce(add, manifest.binder) };
  });
  for (const id of scenes) await desk.write(id, `Escena ${id}.`);
  for (let i = 0; i < 100; i++) {
    await desk.store.createAsset(
      `${i}.svg`,
      new TextEncoder().encode(`<svg xmlns="http://www.w3.org/2000/svg" id="${i}"/>`),
    );
  }
  await desk.cloud.syncNow();
  const { id } = await desk.store.getManifest();
  const isWhole = async ({ files }: Computer) => {
    for (const path of ["project.json", ...scenes.map((scene) => `docs/${scene}.json`)]) {
      expect(await files.readText(`${BOOK}/${path}`)).toBe(await desk.read(path));
    }
    expect(await files.list(`${BOOK}/assets`)).toHaveLength(200);
  };

  const tablet = createComputer(cloud, "tableta");
  await tablet.signIn();
  const { timeout } = AbortSignal;
  const clock = vi.spyOn(AbortSignal, "timeout").mockImplementation(() => timeout(500));
  const mishaps = new Map<number, Mishap>([
    [100, { kind: "cut" }],
    [101, { kind: "refused", status: 503 }],
    [200, { kind: "stalled" }],
  ]);
  const answered: string[] = [];
  let asked = 0;
  cloud.setMishap(({ url }) => {
    const mishap = mishaps.get(asked++ % 250);
    if (!mishap) answered.push(url);
    return mishap;
  });
  await tablet.books.pullCloudProjectToFolder(id, BOOK);
  clock.mockRestore();
  await isWhole(tablet);
  expect(answered.length).toBeGreaterThan(700);
  expect(new Set(answered).size).toBe(answered.length);

  const old = createComputer(cloud, "viejo");
  await old.signIn();
  const before = new Set<string>();
  cloud.setMishap(({ url }) => {
    if (before.add(url).size < 650) return undefined;
    old.files.fails = () => "EIO"; // the process ends
    return { kind: "dropped" };
  });
  await expect(old.books.pullCloudProjectToFolder(id, BOOK)).rejects.toThrow();
  old.files.fails = () => undefined;
  cloud.setMishap(undefined);
  await desk.write(sceneId, "Escrito mientras tanto.");
  await desk.cloud.syncNow();
  const again: string[] = [];
  cloud.setMishap(({ url }) => void (before.has(url) && /records\/|alt=media/.test(url) && again.push(url)));
  await old.books.pullCloudProjectToFolder(id, BOOK);
  await isWhole(old);
  expect(await old.files.readText(`${BOOK}/docs/${sceneId}.json`)).toContain("Escrito mientras tanto.");
  expect(again.length).toBeLessThan(10); // only what was under way
});

test("both write in one scene: the author reads both texts and keeps both", async () => {
  await desk.write(sceneId, "Escrito en el escritorio.");
  await laptop.write(sceneId, "Escrito en el portátil.");
  await laptop.cloud.syncNow();
  await desk.cloud.syncNow();
  expect((await desk.cloud.status()).sync).toMatchObject({ state: "conflict", conflictCount: 1 });

  await desk.write(sceneId, "Y un día entero sin conexión.");
  const [conflict] = await desk.cloud.listConflicts();
  expect(conflict?.localPayload).toContain("Y un día entero sin conexión.");
  expect(conflict?.cloudPayload).toContain("Escrito en el portátil.");
  await laptop.write(sceneId, "Y más en el portátil.");
  await laptop.cloud.syncNow();

  const { createdCopyNodeId } = await desk.cloud.resolveConflict(conflict?.id ?? "", "keep-both");
  expect(desk.taken).toContain(`docs/${sceneId}.json`); // the window knows before it looks
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  for (const computer of [desk, laptop]) {
    expect(titles(await computer.store.getManifest())).toEqual(["Marea", "Marea (versión de la nube)"]);
    expect(await computer.read(`docs/${sceneId}.json`)).toContain("Y un día entero sin conexión.");
    expect(await computer.read(`docs/${createdCopyNodeId}.json`)).toContain("Y más en el portátil.");
    expect((await computer.cloud.status()).sync).toMatchObject({ state: "idle", conflictCount: 0 });
  }
});

test.each([
  ["desk", 0],
  ["laptop", 0],
  ["desk", -YEAR_MS],
  ["laptop", -YEAR_MS],
])(
  "a scene thrown away at one computer and written on at another stays (%s first, a clock %i ms off)",
  async (first, aheadMs) => {
    laptopAheadMs = aheadMs;
    await desk.changeOutline((manifest) => ({ ...manifest, binder: trashNode(manifest.binder, sceneId) }));
    await addScene(laptop, "Niebla");
    await laptop.write(sceneId, "Escrito en el tren.");
    const computers = first === "desk" ? [desk, laptop] : [laptop, desk];
    for (const { cloud: each } of [...computers, ...computers]) await each.syncNow();
    for (const computer of computers) {
      expect(titles(await computer.store.getManifest())).toEqual(["Marea", "Niebla"]);
      expect(await computer.read(`docs/${sceneId}.json`)).toContain("Escrito en el tren.");
    }
  },
);

test("a scene that was read and then thrown away stays in the trash, also when it was written by a clock that is ahead", async () => {
  laptopAheadMs = YEAR_MS;
  await laptop.write(sceneId, "Ya no hace falta.");
  for (const { cloud: each } of [laptop, desk]) await each.syncNow();
  await desk.changeOutline((manifest) => ({ ...manifest, binder: trashNode(manifest.binder, sceneId) }));
  await addScene(laptop, "Niebla");
  for (const { cloud: each } of [desk, laptop, desk]) await each.syncNow();
  for (const { store } of [desk, laptop]) expect(titles(await store.getManifest())).toEqual(["Niebla"]);
});

test("what both write in different places of a scene is no question, and what a third computer changes stays", async () => {
  const tablet = createComputer(cloud, "tableta");
  await tablet.signIn();
  await tablet.books.pullCloudProjectToFolder((await desk.store.getManifest()).id, BOOK);
  await tablet.store.open();
  await tablet.cloud.setActiveProject(BOOK);
  const computers = [desk, laptop, tablet];
  async function syncAll(): Promise<void> {
    for (const { cloud: each } of [...computers, ...computers]) await each.syncNow();
  }
  await desk.write(sceneId, "Nadie lo vio.");
  await syncAll();

  await desk.write(sceneId, "Al final.");
  const scene = await laptop.store.loadDocument(sceneId);
  const [first, ...others] = scene.content.content;
  const opening = { type: "paragraph", content: [{ type: "text", text: "Al principio." }] };
  const attrs = { keepBlank: false, layoutStyle: null }; // the editor gives them to every paragraph of an imported scene
  const blocks = [opening, first, ...others].map((block) => ({ ...block, attrs }));
  const content = { ...scene.content, content: blocks } as typeof scene.content;
  await laptop.store.saveDocument({ ...scene, content }, scene.rev);
  await tablet.changeOutline((manifest) => ({ ...manifest, binder: renameNode(manifest.binder, sceneId, "Bajamar") }));
  await syncAll();
  await laptop.changeOutline((manifest) => ({ ...manifest, binder: renameNode(manifest.binder, sceneId, "Pleamar") }));
  await syncAll();
  for (const { store, cloud: each } of computers) {
    expect((await each.status()).sync).toMatchObject({ state: "idle", conflictCount: 0 });
    expect(contentPlainText((await store.loadDocument(sceneId)).content).split("\n")).toEqual([
      "Al principio.",
      "La marea subía.",
      "Nadie lo vio.",
      "Al final.",
    ]);
    expect(titles(await store.getManifest())).toEqual(["Pleamar"]);
  }
});

test("what both write in one note is no question, and both texts stay", async () => {
  const anchor = { kind: "text", docId: sceneId } as const;
  const note = await desk.store.saveNote({ ...createMeta(), text: "¿Qué hora es?", anchor, resolved: false }, 0);
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  const sync = async () => {
    for (const { cloud: each } of [laptop, desk, laptop]) await each.syncNow();
  };
  await laptop.store.saveNote({ ...note, resolved: true }, note.rev);
  await desk.store.saveNote({ ...note, text: "¿Qué hora es en el faro?" }, note.rev);
  await sync();
  const joined = { text: "¿Qué hora es en el faro?", resolved: true };
  for (const { store } of [desk, laptop]) expect(await store.listNotes()).toMatchObject([joined]);

  for (const { name, store } of [laptop, desk]) {
    const [latest = note] = await store.listNotes();
    await store.saveNote({ ...latest, text: name }, latest.rev);
  }
  await sync();
  for (const { store } of [desk, laptop]) {
    expect(await store.listNotes()).toMatchObject([{ text: "escritorio / portátil" }]);
  }
  expect(await desk.cloud.listConflicts()).toEqual([]);
});

test("a map that two computers drew on stays as the author chooses, and the other one beside it", async () => {
  const map = await desk.store.saveBoard({ ...newBoard("sketch", "Costa"), data: { lines: [] } }, 0);
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  for (const { name, store, cloud: each } of [laptop, desk]) {
    await store.saveBoard({ ...map, data: { lines: [name] } }, map.rev);
    await each.syncNow();
  }
  const [conflict] = await desk.cloud.listConflicts();
  await desk.cloud.resolveConflict(conflict?.id ?? "", "keep-cloud");
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  for (const { store } of [desk, laptop]) {
    const boards = (await store.listBoards()).map(({ name, data }) => [name, data]);
    expect(Object.fromEntries(boards)).toEqual({
      Costa: { lines: ["portátil"] },
      "Costa (copia en conflicto)": { lines: ["escritorio"] },
    });
  }
});

test.each(["desk", "laptop"])(
  "a picture taken out of the gallery comes back for the ficha and the map that another computer gives it to (%s first)",
  async (first) => {
    const pictures = [];
    for (const name of ["faro", "costa", "nadie"]) {
      const svg = new TextEncoder().encode(`<svg xmlns="http://www.w3.org/2000/svg" id="${name}"/>`);
      pictures.push(await desk.store.createAsset(`${name}.svg`, svg));
    }
    const map = await desk.store.saveBoard({ ...newBoard("map", "Costa"), data: { assetId: null, pins: [] } }, 0);
    for (const { cloud: each } of [desk, laptop]) await each.syncNow();

    for (const picture of pictures) await desk.store.saveAsset(markDeleted(picture), picture.rev);
    const [face, coast] = pictures.map(({ id }) => id);
    await laptop.changeOutline(({ binder, ...book }) => ({
      ...book,
      binder: setNodeInfo(binder, sceneId, { image: face }),
    }));
    await laptop.store.saveBoard({ ...map, data: { assetId: coast, pins: [] } }, map.rev);
    const computers = first === "desk" ? [desk, laptop] : [laptop, desk];
    for (const { cloud: each } of [...computers, ...computers]) await each.syncNow();
    for (const { store } of computers) {
      expect(liveImages(await store.listAssets()).map(({ name }) => name)).toEqual(["faro", "costa"]);
    }
  },
);

test("an outline that is changed while it is sent undoes nothing that another computer changes next", async () => {
  const rename = (computer: Computer, title: string) => computer.changeOutline((manifest) => ({ ...manifest, title }));
  await rename(desk, "Faro viejo");
  let isChanged = false;
  cloud.setMishap(({ url }) => {
    if (isChanged && url.endsWith("/quota")) return { kind: "dropped" }; // the line ends before the next run
    if (isChanged || !url.includes("/records/project")) return undefined;
    isChanged = true;
    void addScene(desk, "Niebla");
    return { kind: "late", ms: 50 };
  });
  await desk.cloud.syncNow();
  cloud.setMishap(undefined);
  expect(isChanged).toBe(true);
  await laptop.cloud.syncNow();
  await rename(laptop, "Faro nuevo");
  await laptop.cloud.syncNow();
  for (const title of ["Bruma", "Calma", "Viento"]) await addScene(desk, title);
  await desk.cloud.syncNow();
  expect((await desk.store.getManifest()).title).toBe("Faro nuevo");
});

test.each(["line", "computer"])(
  "a title that arrived just before the %s broke down gives way to the next one, from another computer",
  async (what) => {
    const rename = (computer: Computer, title: string) =>
      computer.changeOutline((manifest) => ({ ...manifest, title }));
    await rename(desk, "Faro viejo");
    cloud.setMishap(({ method, url }) => {
      if (method !== "PATCH" || !url.includes("/records/project")) return undefined;
      if (what === "computer") desk.files.fails = () => "EIO";
      return { kind: "cut" };
    });
    await desk.cloud.syncNow();
    if (what === "computer") {
      cloud.setMishap(() => ({ kind: "dropped" })); // until the author has written on
      await desk.dies();
    }
    await addScene(desk, "Niebla");
    await desk.cloud.syncNow();
    cloud.setMishap(undefined);
    await laptop.cloud.syncNow();
    await rename(laptop, "Faro nuevo");
    await laptop.cloud.syncNow();
    await addScene(desk, "Bruma"); // later than the title, in the same file
    for (const { cloud: each } of [desk, laptop]) await each.syncNow();
    for (const { store } of [desk, laptop]) expect((await store.getManifest()).title).toBe("Faro nuevo");
  },
);

test.each([
  ["a title with a synopsis", "Faro nuevo"],
  ["a synopsis alone", "Faro"],
])(
  "%s whose way up was not confirmed gives way to the next, whatever another computer has changed",
  async (_what, title) => {
    const change = (computer: Computer, synopsis: string, details: Partial<ProjectManifest> = {}) =>
      computer.changeOutline((manifest) => ({
        ...manifest,
        ...details,
        binder: setNodeInfo(manifest.binder, sceneId, { synopsis }),
      }));
    await change(desk, "Ana sube.\n\nLlueve.", title === "Faro" ? {} : { title: "Faro viejo" });
    cloud.setMishap(({ method, url }) =>
      method === "PATCH" && url.includes("/records/project") ? { kind: "cut" } : undefined,
    );
    await desk.cloud.syncNow();
    await change(desk, "Ana sube.\n\nNieva.", { title });
    cloud.setMishap(undefined);
    await laptop.cloud.syncNow();
    await change(laptop, "Ana baja.\n\nLlueve.");
    for (const { cloud: each } of [laptop, desk, laptop]) await each.syncNow();
    for (const { store } of [desk, laptop]) {
      const outline = await store.getManifest();
      expect([outline.title, findNode(outline.binder, sceneId).synopsis]).toEqual([title, "Ana baja.\n\nNieva."]);
    }
  },
);

test("two computers that sync in the same moment keep both texts", async () => {
  await Promise.all([desk.write(sceneId, "Del escritorio."), laptop.write(sceneId, "Del portátil.")]);
  await Promise.all([desk.cloud.syncNow(), laptop.cloud.syncNow()]);
  const found = await Promise.all([desk, laptop].map((computer) => computer.cloud.listConflicts()));
  const [conflict] = found.flat();
  expect([conflict?.localPayload, conflict?.cloudPayload].join()).toMatch(
    /Del escritorio.*Del portátil|Del portátil.*Del escritorio/s,
  );
});

test("an upload in several pieces counts as much as one", async () => {
  const upload = async (email: string, isBroken: boolean) => {
    cloud.accounts.add(email, PASSWORD);
    await desk.cloud.signInEmail(email, PASSWORD);
    for (const lost of isBroken ? [/records\/project/, /projects\/\w+$/, /quota/] : []) {
      cloud.setMishap(({ method, url }) =>
        method === "PATCH" && lost.test(url.replace(/\?.*/, "")) ? { kind: "dropped" } : undefined,
      );
      await desk.cloud.setProjectSyncEnabled(true);
    }
    cloud.setMishap(undefined);
    await desk.cloud.setProjectSyncEnabled(true);
    const { quota } = await desk.cloud.status();
    expect(quota?.syncedProjectCount).toBe(1);
    return quota?.usedBytes;
  };
  for (let i = 0; i < 20; i++) await desk.write(await addScene(desk, `${i}`), "a".repeat(1000));
  const [broken, whole] = [await upload("eva@example.com", true), await upload("luz@example.com", false)];
  expect(broken).toBeGreaterThanOrEqual((whole ?? 0) * 0.9);
  expect(broken).toBeLessThanOrEqual((whole ?? 0) * 1.1);
});

test("a book whose folder was renamed goes on to sync, and its copy waits for the author's word", async () => {
  const { id } = await desk.store.getManifest();
  const [renamed, copy] = ["/libros/Faro, 2.ª versión.marlevo", "/copias/Faro.marlevo"];
  await desk.cloud.setActiveProject(null);
  for (const name of ["project.json", ".sync-state.json"])
    await desk.files.copyFile(`${BOOK}/${name}`, `${copy}/${name}`);
  await desk.cloud.setActiveProject(copy);
  expect(await desk.cloud.status()).toMatchObject({ projectSyncEnabled: false, isOfOtherFolder: true });
  await desk.cloud.setProjectSyncEnabled(false);
  await desk.cloud.setActiveProject(null);
  await desk.cloud.setActiveProject(copy);
  expect(await desk.cloud.status()).toMatchObject({ projectSyncEnabled: false, isOfOtherFolder: false });
  await expect(desk.cloud.setProjectSyncEnabled(true)).rejects.toThrow(UnknownBookError);

  await desk.cloud.setActiveProject(null);
  await desk.files.rename(BOOK, renamed);
  expect(await desk.books.folderOfCloudProject(id, null)).toBe(renamed);
  await desk.cloud.setActiveProject(renamed);
  expect(await desk.cloud.status()).toMatchObject({ projectSyncEnabled: true, isOfOtherFolder: false });

  await desk.files.rename(renamed, "/otra/Faro.marlevo"); // moved, and not opened since
  expect(await desk.books.folderOfCloudProject(id, null)).toBeNull();
  expect(await desk.books.lostFolderOf(id)).toBe(renamed);
  expect(await desk.books.findMoved(id, "/otra")).toBe("/otra/Faro.marlevo");
});

test("a project whose folder is gone is told in the author's words", async () => {
  await desk.files.remove(BOOK);
  await desk.cloud.syncNow();
  expect((await desk.cloud.status()).sync.message).toBe(
    "No se pudo sincronizar con la nube: la carpeta del proyecto ya no está en su sitio; quizá su disco no está conectado.",
  );
});

test("on a full disk the author reads why nothing comes in, and what was there stays", async () => {
  await laptop.write(sceneId, "Del portátil.");
  await laptop.cloud.syncNow();
  const before = await desk.read(`docs/${sceneId}.json`);
  desk.files.fails = (operation) => operation === "write" && "ENOSPC";
  expect(await desk.cloud.syncNow()).toBeNull();
  expect((await desk.cloud.status()).sync.message).toBe("No se pudo sincronizar con la nube: el disco está lleno.");
  desk.files.fails = () => undefined;
  expect(await desk.read(`docs/${sceneId}.json`)).toBe(before);
  await desk.cloud.syncNow();
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("Del portátil.");
});

test("switched off during a sync, the cloud gets nothing more", async () => {
  for (const title of ["Niebla", "Alba", "Cala"]) await desk.write(await addScene(desk, title), "Nueva.");
  const begun: string[] = [];
  const sending = new Promise<void>((resolve) => {
    cloud.setMishap(({ method, url }) => {
      begun.push(url);
      if (method === "PATCH") resolve();
      return { kind: "late", ms: 10 };
    });
  });
  const run = desk.cloud.syncNow();
  await sending;
  const status = await desk.cloud.setProjectSyncEnabled(false);
  expect(status).toMatchObject({ projectSyncEnabled: false, sync: { state: "disabled" } });
  expect(await run).toBeNull();
  const before = [...begun];
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(begun).toEqual(before);
  cloud.setMishap(undefined);
  await laptop.cloud.syncNow();
  expect(titles(await laptop.store.getManifest())).toEqual(["Marea"]);
});

test("what is saved while a sync runs is never written over", async () => {
  await laptop.write(sceneId, "Del portátil.");
  await laptop.cloud.syncNow();
  let saving: Promise<void> | undefined;
  cloud.setMishap((request) => {
    if (request.url.includes("/records/docs")) saving ??= desk.write(sceneId, "Recién escrito.");
    return undefined;
  });
  await desk.cloud.syncNow();
  await saving;
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("Recién escrito.");
  expect((await desk.cloud.status()).sync).toMatchObject({ state: "conflict", conflictCount: 1 });
});

test("a picture that does not get through keeps no text back", async () => {
  const svg = new TextEncoder().encode('<svg xmlns="http://www.w3.org/2000/svg"/>');
  const { id } = await desk.store.createAsset("faro.svg", svg);
  await desk.write(sceneId, "Con lámina.");
  cloud.setMishap(({ method, url }) =>
    method === "POST" && url.includes("/v0/b/") ? { kind: "refused", status: 500 } : undefined,
  );
  const result = await desk.cloud.syncNow();
  expect(result?.pushedRecords).toContain(`docs/${sceneId}.json`);
  expect(result?.pushedRecords).not.toContain(`assets/${id}.json`);
  expect((await desk.cloud.status()).sync).toMatchObject({
    state: "error",
    message: expect.stringContaining(
      `1 archivo no se pudo subir (el resto está al día): una imagen o tipografía. El archivo`,
    ),
  });
  cloud.setMishap(undefined);
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  expect(await laptop.store.loadAssetBytes(id)).toEqual(svg);
});

test("a scene that the cloud can't take is named, and keeps neither the outline nor the other scenes back", async () => {
  const [long, refused, good] = [
    await addScene(desk, "Diálogo"),
    await addScene(desk, "Niebla"),
    await addScene(desk, "Alba"),
  ];
  await desk.write(long, "a".repeat(750_000));
  for (const id of [refused, good]) await desk.write(id, "Nueva.");
  cloud.setMishap(({ method, url }) =>
    method === "PATCH" && url.includes(refused) ? { kind: "refused", status: 400 } : undefined,
  );
  await desk.cloud.syncNow();
  const { sync } = await desk.cloud.status();
  expect(sync).toMatchObject({ state: "error", message: expect.stringMatching(/«Diálogo».*Dividí la escena en dos/) });
  expect(sync.message).toContain("«Niebla»");
  await laptop.cloud.syncNow();
  expect(titles(await laptop.store.getManifest())).toEqual(["Marea", "Diálogo", "Niebla", "Alba"]);
  expect(await laptop.read(`docs/${good}.json`)).toContain("Nueva.");

  cloud.setMishap(undefined);
  await laptop.write(long, "Una frase."); // the author finds the page empty there
  await laptop.cloud.syncNow();
  await desk.cloud.syncNow();
  expect(await desk.read(`docs/${long}.json`)).toContain("aaaa");
  expect(await laptop.read(`docs/${refused}.json`)).toBeNull();
  await laptop.cloud.syncNow();
  expect(await laptop.read(`docs/${refused}.json`)).toContain("Nueva.");
});

test("a scene that outgrows the cloud is told from its older text on the other computer, until it fits again", async () => {
  await desk.write(sceneId, "a".repeat(750_000));
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  expect(await laptop.read(`docs/${sceneId}.json`)).toContain("La marea subía.");
  await expect(readOn(laptop)).rejects.toThrow("«Marea»: su último texto está en otro equipo.");
  expect(await readOn(desk)).not.toBeNull();

  const scene = await desk.store.loadDocument(sceneId);
  await desk.store.createSnapshot(sceneId, "Antes de dividir");
  await desk.store.saveDocument({ ...scene, content: docFrom("Dividida.") }, scene.rev);
  await desk.cloud.syncNow();
  expect((await desk.cloud.status()).sync).toMatchObject({ state: "idle" });
  await laptop.cloud.syncNow();
  expect(await readOn(laptop)).toEqual(docFrom("Dividida."));
});

test("a computer left open hears of what another has sent by one small request, and asks nothing while it writes", async () => {
  await desk.cloud.syncNow();
  cloud.requests.length = 0;
  await desk.cloud.lookForNews();
  expect(cloud.requests).toHaveLength(1);
  await laptop.write(sceneId, "Del portátil.");
  await laptop.cloud.syncNow();
  const note = await addScene(desk, "Niebla");
  cloud.requests.length = 0;
  await desk.cloud.lookForNews();
  expect(cloud.requests).toEqual([]);
  await desk.cloud.syncNow();
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("Del portátil.");

  await laptop.cloud.lookForNews();
  expect(titles(await laptop.store.getManifest())).toEqual(["Marea", "Niebla"]);
  await laptop.write(note, "Llegó de noche.");
  await laptop.cloud.syncNow();
  await desk.cloud.lookForNews();
  expect(await desk.read(`docs/${note}.json`)).toContain("Llegó de noche.");
  for (const { cloud: each } of [desk, laptop, desk, laptop]) await each.lookForNews();
  cloud.requests.length = 0;
  for (const { cloud: each } of [desk, laptop]) await each.lookForNews();
  expect(cloud.requests).toHaveLength(2); // nobody wakes the other for nothing

  const tablet = createComputer(cloud, "tableta", { lookMs: 5 });
  await tablet.signIn();
  await tablet.books.pullCloudProjectToFolder((await desk.store.getManifest()).id, BOOK);
  await tablet.store.open();
  await tablet.cloud.setActiveProject(BOOK);
  await desk.write(sceneId, "Mientras nadie mira.");
  await desk.cloud.syncNow();
  await vi.waitFor(async () => expect(await tablet.read(`docs/${sceneId}.json`)).toContain("Mientras nadie mira."));
  await tablet.cloud.setActiveProject(null);
});

test("a reader's copy that would empty the outline becomes one with the book only when the author says that it is the same", async () => {
  const book = await desk.store.getManifest();
  const tablet = createComputer(cloud, "tableta");
  await tablet.createBook("Faro");
  const binder = trashNode(book.binder, sceneId).map((node) => ({ ...node, rev: 1e12 }));
  await tablet.files.writeTextAtomic(`${BOOK}/project.json`, JSON.stringify({ ...book, rev: 1e12, binder }));
  const memory = await desk.read(".sync-state.json"); // the reader got the whole folder
  await tablet.files.writeTextAtomic(`${BOOK}/.sync-state.json`, memory ?? "");
  await tablet.signIn();
  await tablet.cloud.setActiveProject(BOOK);
  await expect(tablet.cloud.setProjectSyncEnabled(true)).rejects.toThrow(UnknownBookError);
  expect(await tablet.books.takeUpFolder(book.id, BOOK)).toBe(false);
  expect((await tablet.cloud.status()).projectSyncEnabled).toBe(false);

  await tablet.store.close();
  await tablet.store.open({ asOwnBook: true });
  await tablet.cloud.setProjectSyncEnabled(true);
  expect(await tablet.books.listCloudProjects()).toHaveLength(2);
  expect(await tablet.read(`docs/${sceneId}.json`)).toBeNull();
  await desk.cloud.syncNow();
  expect(titles(await desk.store.getManifest())).toEqual(["Marea"]);
});

test("another account starts from nothing, and only when the author says so", async () => {
  const { id } = await desk.store.getManifest();
  expect(await desk.books.folderOfCloudProject(id, null)).toBe(BOOK);
  await desk.cloud.setProjectSyncEnabled(false);
  expect(await desk.books.folderOfCloudProject(id, null)).toBeNull();
  expect(await desk.books.takeUpFolder("otro", BOOK)).toBe(false);
  expect(await desk.books.takeUpFolder(id, BOOK)).toBe(true);
  expect((await desk.cloud.status()).projectSyncEnabled).toBe(true);
  cloud.accounts.add("eva@example.com", PASSWORD);
  await desk.cloud.signOut();
  const status = await desk.cloud.signInEmail("eva@example.com", PASSWORD);
  expect(status).toMatchObject({ projectSyncEnabled: false, isOfOtherAccount: true });
  expect(await desk.cloud.syncNow()).toBeNull();
  expect(await desk.books.listCloudProjects()).toEqual([]);
  expect(await desk.books.folderOfCloudProject(id, null)).toBeNull();

  const enabled = await desk.cloud.setProjectSyncEnabled(true);
  expect(enabled).toMatchObject({ projectSyncEnabled: true, isOfOtherAccount: false, sync: { state: "idle" } });
  await desk.write(sceneId, "Ya con Eva.");
  await desk.cloud.syncNow();
  await desk.cloud.signOut();
  await desk.signIn();
  await desk.cloud.setProjectSyncEnabled(true, true);
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("Ya con Eva.");
  expect(await desk.cloud.listConflicts()).toEqual([]); // it holds all of the older text that the first account has
});

test("nothing damaged comes in, and no conflict names a place outside the book", async () => {
  await laptop.write(sceneId, "Del portátil.");
  await laptop.cloud.syncNow();
  const [path = "", fields = {}] = Array.from(cloud.documents).find(([each]) => each.includes(sceneId)) ?? [];
  cloud.documents.set(path, { ...fields, payload: { stringValue: '{"rev": 9}' } });
  const result = await desk.cloud.syncNow();
  expect(result?.blocked).toMatchObject([{ relPath: `docs/${sceneId}.json`, reason: "not-received" }]);
  expect((await desk.cloud.status()).sync.message).toMatch(/^1 archivo no se pudo descargar /);
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("La marea subía.");

  const foreign = { id: "x", relPath: "../../.bashrc", kind: "doc", cloudPayload: "", localPayload: "" };
  await desk.files.writeTextAtomic(`${BOOK}/.sync-conflicts/x.json`, JSON.stringify(foreign));
  expect(await desk.cloud.listConflicts()).toEqual([]);
});

test("an odd node in one outline keeps neither computer from the other's scenes", async () => {
  await addScene(laptop, "Niebla");
  await laptop.cloud.syncNow();
  await addScene(desk, "Alba");
  const { binder, ...manifest } = await desk.store.getManifest();
  const odd = { ...manifest, binder: [null, ...binder] };
  await desk.files.writeTextAtomic(`${BOOK}/project.json`, JSON.stringify(odd));
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  for (const { store } of [desk, laptop]) {
    expect(titles(await store.getManifest()).toSorted()).toEqual(["Alba", "Marea", "Niebla"]);
  }
});

test("a closed keyring changes nothing, and a computer without a cloud asks nobody", async () => {
  const before = cloud.requests.length;
  desk.keyring.isOpen = false;
  await expect(desk.cloud.signInEmail("eva@example.com", PASSWORD)).rejects.toThrow("no está disponible");
  const alone = createComputer(cloud, "solo", { knowsCloud: false });
  expect(await alone.cloud.status()).toMatchObject({ isConfigured: false, signedIn: false });
  await expect(alone.signIn()).rejects.toThrow("no tiene configurado el servicio de la nube");
  expect(cloud.requests.length).toBe(before);
  expect((await desk.cloud.status()).email).toBe(EMAIL);
});

test("who writes on after an answer that never came has no conflict with themselves", async () => {
  cloud.setMishap(({ method }) => (method === "PATCH" ? { kind: "cut" } : undefined));
  for (const line of ["Llegó sin respuesta.", "Tampoco esta vez."]) {
    await desk.write(sceneId, line);
    expect(await desk.cloud.syncNow()).toBeNull();
  }
  cloud.setMishap(undefined);
  await desk.write(sceneId, "Y siguió escribiendo.");
  expect(await desk.cloud.syncNow()).toMatchObject({ conflicts: [] });
  await laptop.cloud.syncNow();
  expect(await laptop.read(`docs/${sceneId}.json`)).toContain("Y siguió escribiendo.");
});

test("without a connection the texts stay on the disk, and go up by themselves once it is back", async () => {
  desk = createComputer(cloud, "escritorio", { retryMs: 5 });
  await desk.createBook("Niebla");
  await desk.signIn();
  await desk.cloud.setActiveProject(BOOK);
  await desk.cloud.setProjectSyncEnabled(true);
  cloud.setMishap(() => ({ kind: "dropped" }));
  await desk.write(sceneId, "Sin conexión.");
  expect(await desk.cloud.syncNow()).toBeNull();
  expect((await desk.cloud.status()).sync).toMatchObject({
    state: "offline",
    pendingCount: 1,
    message: "Sin conexión. Tus cambios siguen guardados en disco.",
  });
  cloud.setMishap(undefined);
  await vi.waitFor(async () =>
    expect((await desk.cloud.status()).sync).toMatchObject({ state: "idle", pendingCount: 0 }),
  );
});

function titles({ binder }: Awaited<ReturnType<Computer["store"]["getManifest"]>>): readonly string[] {
  return childrenOf(binder, findRoot(binder, "manuscript").id).map((node) => node.title);
}

/** What an export gets of the scene. */
async function readOn({ store }: Computer) {
  return readWritten(store, findNode((await store.getManifest()).binder, sceneId));
}
