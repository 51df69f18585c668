import { randomBytes } from "node:crypto";
import {
  createNode,
  docFrom,
  findRoot,
  LocalFolderStore,
  newDocumentRecord,
  newId,
  type ProjectSession,
} from "@marlevo/core";
import sharp from "sharp";
import { beforeEach, expect, test, vi } from "vitest";
import type { CallChannel, Calls } from "../../shared/calls";
import type { AssistantService } from "../assistant/assistantService";
import type { Cloud } from "../cloud/createCloud";
import { fakeWindow } from "../fakeWindow.fixture";
import { memoryServices } from "../memoryServices.fixture";
import { createHandlers } from "./createHandlers";

const { page } = fakeWindow();
let backEnd: ReturnType<typeof memoryServices>;
let cloud: Record<keyof Cloud["cloud"] | keyof Cloud["cloudBooks"], ReturnType<typeof vi.fn>>;
let call: <C extends CallChannel>(channel: C, ...args: unknown[]) => Promise<ReturnType<Calls[C]>>;

beforeEach(() => {
  backEnd = memoryServices();
  cloud = new Proxy({} as typeof cloud, {
    get: (known, name: keyof typeof cloud) => (known[name] ??= vi.fn(async () => null)),
  });
  const clouds = { cloud, cloudBooks: cloud } as unknown as Cloud;
  const assistant = { configure: async (change: object) => change } as unknown as AssistantService;
  const handlers = createHandlers({ ...backEnd.services, ...clouds, assistant });
  call = async (channel, ...args) => (handlers[channel] as CallableFunction)(args, page);
});

async function createProject(title = "Faro"): Promise<ProjectSession> {
  backEnd.choices.push("/libros");
  return (await call("project:create", title)) as ProjectSession;
}

const long = (length: number) => "a".repeat(length);
const scene = newDocumentRecord(newId(), docFrom("uno"));
const pdfJob = { body: "<p>", css: "", widthMm: 100, heightMm: 200, pages: 3, suggestedName: "Faro: 1/2" };
const record = (more: object) => ({ ...scene, ...more });

test.each<[string, CallChannel, unknown[]]>([
  ["Valor inválido", "project:archive", ["/ajena", "true"]],
  ["Ruta de proyecto no autorizada", "project:archive", ["/ajena", true]],
  ["Ruta de proyecto no autorizada", "project:open-path", ["/ajena"]],
  ["Ruta: se esperaba un texto", "project:duplicate", [7]],
  ["Serie inválida", "project:series", ["/ajena", long(201)]],
  ["Dirección inválida", "project:series-move", ["/ajena", 2]],
  ["es de otro proyecto", "project:manifest-save", [{ ...scene, title: "" }, 1]],
  ["Revisión inválida", "project:document-save", [scene, 2.5]],
  ["Documento o revisión inválidos.", "project:document-save", [record({ id: "../../x" }), 0]],
  ["no es un identificador", "project:document-load", ["../project"]],
  ["Nombre de copia inválido.", "project:backup-load", [scene.id, "../../project.json"]],
  ["Escenas inválidas", "project:replace-apply", [{}, [7]]],
  ["Búsqueda inválida", "search:query", [7]],
  ["Tablero inválido.", "boards:save", [record({ kind: "plano", name: "" }), 0]],
  ["El tablero es demasiado grande.", "boards:save", [record({ kind: "map", name: "", data: long(1_999_999) }), 0]],
  ["Maquetación inválida.", "layouts:save", [record({ title: 1 }), 0]],
  ["Documento de maquetación inválido: $: debe ser un objeto", "layouts:save", [record({ title: "Mar" }), 0]],
  ["Imagen inválida.", "assets:save", [record({ name: long(201) }), 0]],
  ["Imagen inválida", "assets:add", ["a.png", [1, 2]]],
  ["Señalador inválido.", "bookmarks:save", [record({ name: "" }), 0]],
  ["Nota inválida.", "notes:save", [record({ text: long(5001), anchor: { docId: scene.id } }), 0]],
  ["Entrada del glosario inválida.", "glossary:save", [record({ term: "faro" }), 0]],
  ["Formas inválidas", "glossary:occurrences", [[long(121)]]],
  ["Carpeta inválida", "folder:reveal", ["/etc"]],
  ["Todavía no elegiste una carpeta de copias.", "folder:reveal", ["backups"]],
  ["Elección de conflicto inválida", "cloud:resolve-conflict", ["a", "keep"]],
  ["Publicación inválida", "miradela:publish", [{ workId: "a", chapters: "all" }]],
  ["Estado inválido", "miradela:update-reader", ["a", "b", "invite", "paused", "all"]],
  ["Capítulos inválidos", "miradela:invite-reader", ["a", "b", "c", ["capítulo", 7]]],
  ["Carpeta de importación no autorizada", "import:scan", ["/libros"]],
  ["Carpeta de importación no autorizada", "import:run", ["/libros", {}]],
  ["Libro inválido", "export:docx", [long(65)]],
  ["Escenas inválidas", "export:scenes-docx", [[], "Faro"]],
  ["Escenas inválidas", "export:scenes-docx", [[long(65)], "Faro"]],
  ["Título inválido", "export:scenes-docx", [[scene.id], long(201)]],
  ["elige al menos una escena", "export:scenes-docx", [[scene.id], "Faro"]],
  ["Elige qué compilar", "export:compile", [{ rootId: null, title: "", author: "", word: "true", epub: false }]],
  ["Autor inválido", "export:compile", [{ rootId: null, title: "", author: long(201), word: true, epub: false }]],
  ["el glosario no tiene palabras", "export:glossary-docx", []],
  ["PDF: se esperaba un registro", "export:pdf", [null]],
  ["PDF inválido", "export:pdf", [{ ...pdfJob, widthMm: 19.9 }]],
  ["PDF inválido", "export:pdf", [{ ...pdfJob, pages: 2.5 }]],
  ["PDF inválido", "export:pdf", [{ ...pdfJob, suggestedName: long(201) }]],
  ["PDF de imprenta: se esperaba un registro", "export:pdf", [{ ...pdfJob, print: 7 }]],
])("«%s» is the answer of %s to what it cannot use", async (message, channel, args) => {
  await createProject();
  await expect(call(channel, ...args)).rejects.toThrow(message);
  expect(cloud.notifyLocalWrite).not.toHaveBeenCalled();
});

test("a project chosen in a dialog may be opened from then on, also when it is in use elsewhere", async () => {
  expect(await call("project:create", "Faro")).toBeNull();
  const { path, manifest } = await createProject(long(300));
  expect(manifest.title).toBe(long(120));
  expect(await call("project:close")).toBeNull();
  expect(cloud.setActiveProject.mock.calls).toEqual([[path], [null]]);

  const borrowed = `/prestados/Mar.marlevo`;
  await LocalFolderStore.create(backEnd.files, borrowed, { title: "Mar" }, { deviceId: "otro" });
  await expect(call("project:open-path", borrowed, true)).rejects.toThrow("no autorizada");
  backEnd.choices.push(borrowed);
  await expect(call("project:open-dialog")).rejects.toMatchObject({ name: "ProjectLockedError" });
  await expect(call("project:open-path", borrowed, "true")).rejects.toMatchObject({ name: "ProjectLockedError" });
  expect((await call("project:open-path", borrowed, true)).path).toBe(borrowed);
});

test("a project that is opened while the last one still goes to the cloud stays open", async () => {
  await createProject("Faro");
  let release = () => {};
  cloud.syncNow.mockReturnValueOnce(new Promise<null>((resolve) => (release = () => resolve(null))));
  const closing = call("project:close");
  const { path } = await createProject("Mar");
  release();
  await closing;
  expect(backEnd.projects.current.path).toBe(path);
  expect(cloud.setActiveProject).toHaveBeenLastCalledWith(path);
});

test("nothing of the author's is kept in the application's own folder", async () => {
  backEnd.choices.push(process.cwd(), `${process.cwd()}/libros`);
  await expect(call("project:create", "Faro")).rejects.toThrow("es de la aplicación");
  await expect(call("backup:choose")).rejects.toThrow("es de la aplicación");
});

test("the cloud hears of a save once it is on the disk, and of nothing else", async () => {
  await createProject();
  const saved = await call("project:document-save", scene, 0);
  expect(cloud.notifyLocalWrite).toHaveBeenCalledOnce();
  await expect(call("project:document-save", scene, 0)).rejects.toMatchObject({ name: "RevisionConflictError" });
  await call("project:snapshot-create", saved.id, "Antes");
  expect(await call("project:snapshot-list", saved.id)).toMatchObject([{ label: "Antes" }]);
  backEnd.choices.push("/no/existe.png");
  expect(await call("assets:pick")).toMatchObject({ added: [], failed: [{ name: "existe.png" }] });
  expect(cloud.notifyLocalWrite).toHaveBeenCalledOnce();
});

test("a picture that was cut off comes in with what arrived, and one of which nothing can be shown stays out", async () => {
  await createProject();
  const noise = sharp(randomBytes(120_000), { raw: { width: 200, height: 200, channels: 3 } });
  const [png, jpg] = await Promise.all([noise.clone().png().toBuffer(), noise.clone().jpeg().toBuffer()]);
  const add = async (name: string, bytes: Uint8Array) => {
    const { id } = await call("assets:add", name, new Uint8Array(bytes));
    return (await call("assets:load", id)).bytes;
  };
  for (const whole of [png, jpg]) expect(Buffer.from(await add("faro", whole)).equals(whole)).toBe(true);
  const photo = await add("faro.jpg", jpg.subarray(0, jpg.length / 2));
  expect((await sharp(photo, { failOn: "warning" }).raw().toBuffer()).length).toBe(120_000);
  const rubbish = Buffer.concat([png.subarray(0, 60), randomBytes(9000)]);
  await expect(add("faro.png", rubbish)).rejects.toThrow("La imagen «faro.png» está dañada");
});

test("a project from the cloud comes into a folder of its own, and the open one stays open", async () => {
  const { path } = await createProject("Nube");
  cloud.pullCloudProjectToFolder.mockImplementation((_id, folder) =>
    LocalFolderStore.create(backEnd.files, folder, { title: "Nube" }).then(({ store }) => store.close()),
  );
  backEnd.choices.push("/libros");
  const pulled = await call("cloud:pull-project", "id", "Nube");
  expect(pulled).toEqual({ path: "/libros/Nube (2).marlevo" });
  expect(await backEnd.files.exists(`${path}/.lock`)).toBe(true);
  expect((await call("project:open-path", pulled?.path)).manifest.title).toBe("Nube");

  cloud.folderOfCloudProject.mockResolvedValue(path); // it is here already
  expect(await call("cloud:pull-project", "id", "Nube")).toEqual({ path });
  expect(cloud.pullCloudProjectToFolder).toHaveBeenCalledOnce();
});

test("the assistant's settings pass on only what was given", async () => {
  expect(await call("assistant:configure", { enabled: false, path: "/etc" })).toStrictEqual({ enabled: false });
});

test("a chosen folder of manuscripts comes in, found by the search, while only one import runs at a time", async () => {
  await createProject();
  await backEnd.files.writeTextAtomic("/textos/Uno.txt", "Nadie subía");
  expect(await call("import:pick-folder")).toBeNull();
  backEnd.choices.push("/textos");
  const folder = await call("import:pick-folder");
  expect((await call("import:scan", folder)).totals.files).toBe(1);

  const options = { styles: "auto", exclude: [7], splitOverrides: { "/a": "true" }, lore: false, path: "/etc" };
  const [first, second] = await Promise.allSettled([
    call("import:run", folder, options),
    call("import:run", folder, options),
  ]);
  expect(first).toMatchObject({ value: { report: { options: { exclude: [], splitOverrides: {}, lore: false } } } });
  expect(second).toMatchObject({ reason: { message: "Proyecto no válido: ya hay una importación en curso." } });
  const { results: hits } = await call("search:query", "subía");
  expect(hits).toMatchObject([{ title: "Uno" }]);

  expect(cloud.notifyLocalWrite).toHaveBeenCalledOnce(); // a sync would otherwise wait for the next typed word
  const request = { find: "subía", replaceWith: "bajaba", matchCase: true, wholeWord: true };
  await call("project:replace-apply", request, [hits[0]?.nodeId ?? ""]);
  expect(cloud.notifyLocalWrite).toHaveBeenCalledTimes(2);
});

test("closing a project stops its import and waits for it", async () => {
  const { path } = await createProject();
  for (const name of ["Uno", "Dos"]) await backEnd.files.writeTextAtomic(`/textos/${name}.txt`, name);
  backEnd.choices.push("/textos");
  const run = call("import:run", await call("import:pick-folder"), {});
  await call("project:close");
  const { report, manifest } = await run;
  expect(report.cancelled).toBe(true);
  expect((await call("project:open-path", path)).manifest.binder).toEqual(manifest.binder);
});

test("a PDF whose place is chosen is finished before its project closes", async () => {
  await createProject();
  let draw = (_pdf: Uint8Array) => {};
  const drawn = new Promise<Uint8Array>((resolve) => {
    draw = resolve;
  });
  const printPdf = vi.spyOn(backEnd.press, "printPdf").mockReturnValue(drawn);
  backEnd.choices.push("/salida/Faro.pdf");
  const exported = call("export:pdf", pdfJob);
  await expect.poll(() => printPdf.mock.calls).toHaveLength(1);
  const closed = call("project:close").then(() => backEnd.files.readText("/salida/Faro.pdf"));
  draw(new TextEncoder().encode("<p>"));
  expect(await closed).toBe("<p>");
  await exported;
});

/** A book folder with two scenes, and one more scene beside it in the trash. */
async function writeBook() {
  const { manifest } = await createProject("¿Faro: mar?");
  let binder = manifest.binder;
  const add = (kind: "folder" | "text", title: string, parentId: string) => {
    const made = createNode(binder, { kind, title, parentId });
    binder = made.binder;
    return made.node.id;
  };
  const book = add("folder", "La niebla", findRoot(binder, "manuscript").id);
  const [one, two, unwritten] = ["Uno", "Dos", "Tres"].map((title) => add("text", title, book)) as [
    string,
    string,
    string,
  ];
  await call("project:document-save", newDocumentRecord(one, docFrom("Nadie subía ya.")), 0);
  await call("project:document-save", newDocumentRecord(two, docFrom("# Alba", "El mar.")), 0);
  await call("project:manifest-save", { ...manifest, binder }, manifest.rev);
  return { book, one, two, unwritten };
}

test("a book is written beside what lies in the folder already, each kind of file with a number of its own", async () => {
  const { book } = await writeBook();
  const options = { rootId: book, title: " ", author: " ", word: true, epub: true };
  expect(await call("export:compile", options)).toBeNull();
  await backEnd.files.writeTextAtomic("/entregas/La niebla.docx", "de antes");
  backEnd.choices.push("/entregas", "/entregas");
  expect(await call("export:compile", options)).toEqual({
    folder: "/entregas",
    files: [
      { kind: "docx", path: "/entregas/La niebla (2).docx", items: 2, words: 6 },
      { kind: "epub", path: "/entregas/La niebla.epub", items: 2, words: 6 },
    ],
  });
  expect(await backEnd.files.readText("/entregas/La niebla.docx")).toBe("de antes");
  const whole = { ...options, rootId: null, epub: false };
  expect((await call("export:compile", whole))?.files).toMatchObject([{ path: "/entregas/¿Faro mar.docx" }]);
  backEnd.choices.push("/entregas");
  expect((await call("export:compile", { ...whole, title: "..//?" }))?.files[0]?.path).toBe("/entregas/Libro.docx");
});

test("scenes go to Word in reading order, and one that can't be read is named before anyone is asked for a place", async () => {
  const { one, two, unwritten } = await writeBook();
  backEnd.choices.push("/copias/Niebla.docx", "/copias/otra.docx");
  expect(await call("export:scenes-docx", [two, unwritten, one, one], " ")).toEqual({
    path: "/copias/Niebla.docx",
    scenes: 2,
    words: 6,
  });
  backEnd.files.fails = (operation, path) => operation === "read" && path.includes(two) && "EIO";
  await expect(call("export:docx", null)).rejects.toThrow("«Dos»: ");
  expect(backEnd.choices).toEqual(["/copias/otra.docx"]);
});

test("a PDF goes where the author chooses, and nowhere when the dialog is cancelled", async () => {
  await createProject();
  expect(await call("export:pdf", pdfJob)).toBeNull();
  backEnd.choices.push("/salida/Faro.pdf", "/salida/Mapa.png");
  expect(await call("export:pdf", pdfJob)).toEqual({ path: "/salida/Faro.pdf", pages: 3 });
  expect(await call("export:pdf", { ...pdfJob, format: "png" })).toEqual({ path: "/salida/Mapa.png", pages: 1 });
  expect(await backEnd.files.readText("/salida/Faro.pdf")).toBe("<p>");
});

test("a picture is drawn while the author chooses its place, and only a wanted one can fail", async () => {
  await createProject();
  const drawPng = vi.spyOn(backEnd.press, "drawPng").mockRejectedValue(new Error("sin navegador"));
  const saveFile = vi.spyOn(backEnd.dialogs, "saveFile").mockImplementation(async () => {
    await expect.poll(() => drawPng.mock.calls).toHaveLength(saveFile.mock.calls.length);
    return backEnd.choices.shift() ?? null;
  });
  const picture = { ...pdfJob, format: "png" };
  expect(await call("export:pdf", picture)).toBeNull();
  expect(drawPng.mock.lastCall?.[3]?.aborted).toBe(true);
  backEnd.choices.push("/salida/Mapa.png");
  await expect(call("export:pdf", picture)).rejects.toThrow("sin navegador");
});
