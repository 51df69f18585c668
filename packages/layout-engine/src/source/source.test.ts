import {
  createNode,
  createRootNodes,
  docFrom,
  findRoot,
  type LayoutStyles,
  markDeleted,
  NotFoundError,
  newDocumentRecord,
  type SceneNode,
  withWords,
} from "@marlevo/core";
import { expect, test } from "vitest";
import { prepareBlocks } from "../flow/prepareBlocks";
import { createLayoutBundle } from "../format/createLayoutBundle";
import { applyLiveNodes } from "../story/applyLiveNodes";
import { parseBlockId } from "./blockId";
import { buildManuscriptSource } from "./buildManuscriptSource";
import { sceneToBlocks } from "./sceneToBlocks";
import { toInlines } from "./toInlines";
import { untitledChapters } from "./untitledChapters";

const words = (text: string, ...marks: string[]): SceneNode => ({
  type: "text",
  text,
  marks: marks.map((type) => ({ type })),
});
const paragraph = (text: string, attrs = {}): SceneNode => ({
  type: "paragraph",
  attrs,
  content: text ? [words(text)] : [],
});
const note: SceneNode = { type: "noteMarker", attrs: { noteId: "n" } };

test.each<[string, SceneNode[], object[]]>([
  ["a marker parts no word", [words("al", "bold"), note, words("ba", "bold")], [{ text: "alba", bold: true }]],
  [
    "a line break is a letter",
    [words("uno", "bold"), { type: "hardBreak", marks: [{ type: "bold" }] }, words("dos", "bold")],
    [{ text: "uno\ndos", bold: true }],
  ],
  [
    "a line of a poem stays as far in as it was written",
    [
      words("    uno"),
      { type: "hardBreak" },
      note,
      words("  \tdos  y", "italic"),
      { type: "hardBreak" },
      words(" tres"),
    ],
    [{ text: "    uno\n" }, { text: "\u00a0\u00a0\u2003dos  y", italic: true }, { text: "\n tres" }],
  ],
  ["working marks aren't printed", [words("uno "), words("dos", "highlight")], [{ text: "uno dos" }]],
  [
    "a character style parts runs",
    [words("El "), { ...words("Faro"), marks: [{ type: "layoutCharStyle", attrs: { styleId: "nave" } }] }],
    [{ text: "El " }, { text: "Faro", charStyle: "nave" }],
  ],
])("in the text for the pages, %s", (_rule, nodes, runs) => {
  expect(toInlines(nodes)).toEqual(runs);
});

test("blocks are numbered by their place in the scene, and empty ones count", () => {
  const content = [
    paragraph(""),
    { ...paragraph("Uno"), type: "chapterTitle" },
    paragraph(" \n"),
    { type: "sceneBreak" },
    paragraph(" ", { keepBlank: true }),
    { ...paragraph("", { layoutStyle: "mio" }), type: "chapterTitle" },
    null as unknown as SceneNode,
    { ...paragraph("—Hola"), type: "dialogue" },
    { ...paragraph("x", { layoutStyle: "mio" }), type: "list" },
  ];
  expect(sceneToBlocks({ type: "doc", content }, "a")).toEqual([
    { id: "a#1", type: "chapterTitle", text: [{ text: "Uno" }] },
    { id: "a#3", type: "sceneBreak" },
    { id: "a#4", type: "paragraph", text: [] },
    { id: "a#5", type: "paragraph", text: [], styleId: "mio" },
    { id: "a#7", type: "dialogue", text: [{ text: "—Hola" }] },
    { id: "a#8", type: "paragraph", text: [{ text: "x" }], styleId: "mio" },
  ]);
  expect(sceneToBlocks({ type: "doc", content }, "a", 2)[1]).toEqual({ id: "a#2", type: "paragraph", text: [] });
  const [title] = sceneToBlocks({ type: "doc", content }, "a");
  expect(sceneToBlocks({ type: "doc", content: [...content] }, "a")[0]).toBe(title);
});

test("the id of a block tells its scene and its place there", () => {
  expect(["#3", "a#", "a#sep", "a#b#4"].map(parseBlockId)).toEqual([null, null, null, { nodeId: "a#b", index: 4 }]);
});

test("a book is read from its scenes in their order, however long each takes", async () => {
  const roots = createRootNodes();
  const manuscript = findRoot(roots, "manuscript").id;
  const input = (parentId: string, id: string) => ({ parentId, id, kind: "text", title: id }) as const;
  const { binder, node: part } = createNode(roots, { parentId: manuscript, kind: "folder", title: "Parte" });
  const scenes = Array.from({ length: 40 }, (_, index) => `s${index}`);
  const whole = scenes.reduce(
    (outline, id) => createNode(outline, input(part.id, id)).binder,
    createNode(binder, input(manuscript, "suelta")).binder,
  );
  const loadDocument = async (id: string) => {
    if (id === "s1") throw new NotFoundError("document", id);
    if (id === "s3") return newDocumentRecord(id, docFrom("S3.", "Texto"));
    await new Promise((resolve) => setTimeout(resolve, id === "s0" ? 5 : 0));
    const record = newDocumentRecord(id, docFrom(`Texto de ${id}`));
    return id === "s2" ? markDeleted(record) : record;
  };
  const book = await buildManuscriptSource(whole, { loadDocument }, part.id);
  expect(book.storyId).toBe(`story-${part.id}`);
  const ids = book.blocks.map(({ id }) => id);
  expect(ids).toEqual(["s0#0", "s3#0", "s3#1", ...scenes.slice(4).map((id) => `${id}#0`)]);
  expect(book.blocks.filter(({ type }) => type === "chapterTitle")).toEqual([book.blocks[1]]);
  expect((await buildManuscriptSource(whole, { loadDocument })).blocks.at(-1)?.id).toBe("suelta#0");

  await expect(buildManuscriptSource(whole, { loadDocument }, "otro")).rejects.toThrow(NotFoundError);
  const damaged = { loadDocument: () => Promise.reject(new Error("dañada")) };
  await expect(buildManuscriptSource(whole, damaged)).rejects.toThrow("«s0»: dañada");
  const written = withWords(whole, "s1", 900);
  await expect(buildManuscriptSource(written, { loadDocument })).rejects.toThrow(
    "«s1»: su texto no está en este equipo",
  );
});

test("chapters whose name stands in the outline alone are missed on the pages, but not scenes that go on with theirs", async () => {
  const source = await readBook({
    "": ["Aviso: Cero", "Portada: # El faro", "Créditos: © Ana", "Prólogo: Uno", "Propia: Dos"],
    "Capítulo 1": ["Ana muere: Tres", "La huida: Cuatro"],
    "Capítulo 2": ["Noche: # Capítulo 2", "Alba: Cinco"],
    Invierno: ["Nieve: # Nieve", "Nieve, 2: Seis", "Hielo: Siete"],
  });
  const missed = (blocks = source.blocks) => untitledChapters({ ...source, blocks }, styles).map(({ name }) => name);
  const names = ["Aviso", "Prólogo", "Propia", "Capítulo 1", "Hielo"];
  expect(missed()).toEqual(names);
  expect(missed(source.blocks.filter(({ type }) => type !== "chapterTitle"))).toEqual(names);
  const spaced = source.blocks.flatMap((block) => [{ id: block.id, type: "paragraph" as const, text: [] }, block]);
  expect(missed(spaced)).toEqual(names);
});

test.each([
  ["under a title page with a title", ["Portada: # El faro", "Créditos: © Ana", "Nota: Gracias"], "# Uno"],
  ["in the folder of the first chapter", [], "# Uno", ["Portada: El faro", "Créditos: © Ana", "Epígrafe: Gracias"]],
  ["in a book without any title", ["Portada: El faro", "Créditos: © Ana", "Dedicatoria: Gracias"], "Uno"],
])("what stands before the chapters begins its pages, %s", async (_where, loose, opening, inside: string[] = []) => {
  const source = await readBook({ "": loose, "Capítulo 1": [...inside, `Alba: ${opening}`, "Noche: Dos"] });
  const pagesOf = (read = source, look: LayoutStyles = styles) =>
    prepareBlocks(read, look).flatMap(({ style, text }) => (style.pageBreakBefore ? text : []));
  expect(pagesOf()).toEqual(["El faro", "© Ana", "Gracias", "Uno"]);
  const { separatesFrontMatter: _, ...earlier } = styles;
  expect(pagesOf(source, earlier)).toEqual(
    source.blocks.flatMap(({ type, text }) => (type === "chapterTitle" ? text?.[0]?.text : [])),
  );

  const nodeId = parseBlockId(source.blocks[1]?.id ?? "")?.nodeId ?? "";
  const edited = applyLiveNodes(source, [{ nodeId, nodes: docFrom("ISBN", "© Ana").content }]);
  expect(pagesOf(edited)).toEqual(["El faro", "ISBN", "Gracias", "Uno"]);
});

test("a scene of nothing but a blank line stays the blank page behind the title page", async () => {
  const source = await readBook({ "": ["Portada: El faro", "Blanca: ¶", "Dedicatoria: A Inés", "La llegada: Uno"] });
  expect(source.blocks.map(({ text, opensPage }) => [text?.[0]?.text, opensPage])).toEqual([
    ["El faro", true],
    [undefined, true],
    ["A Inés", true],
    ["Uno", true],
  ]);
  expect(untitledChapters(source, styles).map(({ name }) => name)).toEqual(["La llegada"]);
});

const { styles } = createLayoutBundle({ id: "a" });

/** By folder, each scene with its name and its text; "¶" for a blank line that stays. */
async function readBook(outline: Record<string, readonly string[]>) {
  let binder = createRootNodes();
  const manuscript = findRoot(binder, "manuscript").id;
  const texts = new Map<string, string>();
  for (const [title, scenes] of Object.entries(outline)) {
    const folder = title ? createNode(binder, { parentId: manuscript, kind: "folder", title }) : null;
    binder = folder?.binder ?? binder;
    for (const scene of scenes) {
      const [name = "", text = ""] = scene.split(": ");
      const made = createNode(binder, { parentId: folder?.node.id ?? manuscript, kind: "text", title: name });
      binder = made.binder;
      texts.set(made.node.id, text);
    }
  }
  const contentOf = (text = "") =>
    text === "¶" ? { type: "doc" as const, content: [paragraph("", { keepBlank: true })] } : docFrom(text);
  const loadDocument = async (id: string) => newDocumentRecord(id, contentOf(texts.get(id)));
  return buildManuscriptSource(binder, { loadDocument });
}
