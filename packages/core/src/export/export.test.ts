import { strFromU8, unzipSync } from "fflate";
import { expect, test } from "vitest";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { parseDocx } from "../import/parseDocx";
import { createMeta } from "../record/entityMeta";
import { docFrom } from "../scene/docFrom";
import type { SceneNode } from "../scene/sceneContent";
import { buildDocx, buildEpub, buildGlossaryDocx } from "./builders";
import { chaptersOf } from "./epubChapters";
import { inChapters, joinScenes } from "./inChapters";
import { nameChapters } from "./nameChapters";
import type { ExportScene } from "./readingScene";
import { withFrontMatter } from "./withFrontMatter";

const NOW = new Date("2026-12-31T10:20:30.456Z");

const text = (words: string, ...marks: string[]): SceneNode => ({
  type: "text",
  text: words,
  ...(marks.length > 0 && { marks: marks.map((type) => ({ type })) }),
});
const BREAK: SceneNode = { type: "hardBreak" };
const block = (type: string, ...content: SceneNode[]): SceneNode => ({ type, content });
const scene = (title: string, ...content: SceneNode[]): ExportScene => ({ title, content: { type: "doc", content } });

/** All that a writer may put into a scene, and what must never leave it. */
const BOOK: readonly ExportScene[] = [
  scene(
    "Escena 1",
    block("paragraph"),
    block("paragraph", text("—Hola", "workHighlight", "glossaryTerm"), { type: "noteMarker", attrs: { noteId: "a" } }),
    block("paragraph", text("el medio-hermano", "bold", "underline", "italic"), BREAK, text("de l’amour\u000C")),
    { type: "sceneBreak" },
    block("paragraph", text("tras el corte")),
    { type: "paragraph", attrs: { keepBlank: true } },
    block("paragraph", BREAK),
    block("dialogue", text("—Adiós")),
  ),
  { title: "Sin escribir", content: null },
  scene("En blanco", block("paragraph", text("  "))),
  scene(
    "Escena 2",
    block("paragraph", BREAK),
    block("chapterTitle", text("Capítulo 1"), BREAK, text("El viaje")),
    block("epigraph", text("Ana & Bea <2>")),
    block("subtitle", text("Alba")),
    block("paragraph", text("primero")),
    block("chapterTitle", BREAK),
  ),
];

test("a Word copy holds the text with its chapters, and none of the author's working material", async () => {
  const { bytes, scenes, words } = await buildDocx(BOOK, { title: "El faro", author: "Ana\u0001" });
  expect({ scenes, words }).toEqual({ scenes: 2, words: 18 });
  expect(paragraphsOf(bytes)).toEqual([
    "Title center: *El faro*",
    "center: Ana",
    "Heading1 center page: *Escena 1*",
    "both: —Hola",
    "both 567: */_el medio-hermano_/*¶de l’amour",
    "center: * * *",
    "both: tras el corte",
    "both 567: ",
    "both 567: ¶",
    "both 567: —Adiós",
    "both: ¶",
    "Heading1 center page: Capítulo 1¶El viaje",
    "right: /Ana &amp; Bea &lt;2&gt;/",
    "Heading2 center: Alba",
    "both: primero",
    "Heading1 center page: ¶",
  ]);
  expect(fileIn(bytes, "docProps/core.xml")).toContain("<dc:title>El faro</dc:title><dc:creator>Ana</dc:creator>");

  expect(fileIn(bytes, "word/settings.xml")).toContain("<w:doNotExpandShiftReturn/>"); // for the lines of a poem
  expect(fileIn(bytes, "word/styles.xml")).toContain('<w:spacing w:line="360" w:lineRule="auto"/>'); // for long titles

  const plain = await buildDocx([scene("Uno", block("paragraph", text("a")))], {
    title: "b",
    sceneTitleAsChapter: false,
  });
  expect(paragraphsOf(plain.bytes)).toEqual(["Title center: *b*", "both: a"]);
  expect(fileIn(plain.bytes, "docProps/core.xml")).not.toContain("Un-named");
});

test("what goes out to Word comes back in with the same paragraphs", async () => {
  const lines = ["Nadie subía ya al faro.", "—¿Quién anda ahí?", "* * *", "1984. Fue un año duro.", "- No."];
  const { bytes } = await buildDocx([{ title: "Noche", content: docFrom(...lines) }], { title: "El faro" });
  const { sections } = await parseDocx(bytes, { styles: "recognize", dialogueFromDash: false });
  const read = sections.flatMap(({ content }) => content.content);
  expect(read.map(({ content = [] }) => content.map((node) => node.text).join(""))).toEqual([
    "El faro",
    "Noche",
    ...lines.map((line) => (line === "* * *" ? "" : line)),
  ]);
});

test("what an editor sends back has its titles, subtitles and epigraphs again", async () => {
  const blocks = [
    { type: "subtitle", content: [{ type: "text", text: "Invierno" }] },
    { type: "epigraph", content: [{ type: "text", text: "El mar no devuelve nada." }] },
    { type: "paragraph", content: [{ type: "text", text: "Nadie subía ya." }] },
  ];
  const { bytes } = await buildDocx([{ title: "Noche", content: { type: "doc", content: blocks } }], { title: "Faro" });
  const { sections } = await parseDocx(bytes, { styles: "recognize" });
  const titles = ["Faro", "Noche"].map((text) => ({ type: "chapterTitle", content: [{ type: "text", text }] }));
  expect(sections[0]?.content.content).toEqual([...titles, ...blocks]);
});

test.each([
  ["El faro (versión 3)", "EL FARO", "# Capítulo 1", "EL FARO"],
  ["El faro (versión 3)", "Nadie subía ya.", "# Capítulo 1", "El faro (versión 3)"],
  ["El faro (versión 3)", "EL FARO", "Un día", "El faro (versión 3)"],
  ["La llegada", "Londres, 1890", "# Capítulo 1", "La llegada"],
])("before the chapters of a file, «%s» with the line «%s» is called so in the book", (title, line, next, called) => {
  const source = { path: "/libros/El faro (versión 3).docx", importedAt: "" };
  const scenes = [
    { title, source, content: docFrom(line, "Ana") },
    { title: "Capítulo 1", source, content: docFrom(next) },
  ];
  expect(withFrontMatter(scenes).map((named) => named.title)).toEqual([called, "Capítulo 1"]);
});

test("the scenes of a chapter's folder are one chapter, under its name or the title written in the first, as on the pages", () => {
  const [part, third, winter, last] = ["Primera parte", "Capítulo 3", "Invierno", "EPÍLOGO"].map((title) => ({
    id: title,
    title,
  }));
  const placed = (folder: typeof part, title: string, ...lines: string[]) => ({
    title,
    content: docFrom(...lines),
    folder: folder ?? { id: "", title: "" },
  });
  const chapters = inChapters([
    placed(part, "Primera parte", "# Primera parte", "## La luz"),
    placed(part, "La llegada", "Uno"),
    placed(third, "Sin escribir", ""),
    placed(third, "Ana muere", "Dos"),
    placed(third, "(arreglar)", "Tres", "* * *", ""),
    placed(third, "El final", "Cuatro"),
    placed(winter, "Invierno, 1", "# Nieve", "Frío"),
    placed(winter, "Invierno, 2", "Hielo"),
    placed(winter, "La carta", "Viento"),
    placed(winter, "IV", "Deshielo"),
    placed(last, "Noche", "# La tormenta", "Cinco"),
    placed(last, "Ojo: repetida", "", "* * *", "Seis"),
    placed(last, "Agradecimientos", "Siete"),
  ]);
  expect(chaptersOf(chapters.map(joinScenes)).chapters.map(({ html }) => html.replace(/<[^>]*>/g, ""))).toEqual([
    "Primera parte\nLa luz",
    "La llegada\nUno",
    "Capítulo 3\nDos\n* * *\nTres\n* * *\nCuatro",
    "Nieve\nFrío\n* * *\nHielo",
    "La carta\nViento",
    "IV\nDeshielo",
    "La tormenta\nCinco\n* * *\nSeis",
    "Agradecimientos\nSiete",
  ]);
  expect(chapters.flat().map(({ title }) => title)).toEqual([
    "Primera parte",
    "La llegada",
    "Capítulo 3",
    "",
    "",
    "Invierno, 1",
    "",
    "La carta",
    "IV",
    "Noche",
    "",
    "Agradecimientos",
  ]);
});

test.each([
  ["La llegada", "Marea baja", "Marea baja"],
  ["La llegada", "La llegada, 2", null],
  ["La llegada, 1", "La llegada, 2", null],
  ["La llegada", "Escena nueva", null],
  ["Epígrafe", "Escena nueva", "Escena nueva"],
  ["Carta", "Carta 2", "Carta 2"],
  ["Día 1", "Día 12", "Día 12"],
  ["Londres, 1890", "Londres, 1891", "Londres, 1891"],
])("behind «%s», with its title written in it or not, «%s» begins the chapter «%s»", (first, second, chapter) => {
  const scenes = [first, second].map((title) => ({ title, folder: { id: "1", title: "Manuscrito" } }));
  for (const titled of [first, ""]) {
    expect(nameChapters(scenes, ({ title }) => title === titled)).toEqual([first, chapter]);
  }
});

test("title page, credits and dedication have pages of their own without the names they have in the outline", async () => {
  const first = { id: "1", title: "Capítulo 1" };
  const placed = (title: string, ...lines: string[]) => ({ title, content: docFrom(...lines), folder: first });
  const chapters = inChapters([
    placed("Portada", "El faro", "Ana"),
    placed("Dedicatoria", "A Inés"),
    placed("La llegada", "Uno"),
  ]);
  expect(chaptersOf(chapters.map(joinScenes)).chapters.map(({ title, html }) => [title, ...html.split("\n")])).toEqual([
    ["Portada", '<p class="sin-sangria">El faro</p>', '<p class="sin-sangria">Ana</p>'],
    ["Dedicatoria", '<p class="sin-sangria">A Inés</p>'],
    ["Capítulo 1", "<h1>Capítulo 1</h1>", '<p class="sin-sangria">Uno</p>'],
  ]);
  const [, ...paragraphs] = paragraphsOf((await buildDocx(chapters.flat(), { title: "El faro" })).bytes);
  expect(paragraphs).toEqual([
    "both page: El faro",
    "both: Ana",
    "both page: A Inés",
    "Heading1 center page: *Capítulo 1*",
    "both: Uno",
  ]);
});

test("every scene and every chapter title begins a chapter of the e-book", () => {
  const { chapters, words } = chaptersOf(BOOK);
  expect(words).toBe(18);
  expect(chapters.map(({ title, html }) => [title, ...html.split("\n")])).toEqual([
    [
      "Escena 1",
      "<h1>Escena 1</h1>",
      '<p class="sin-sangria">—Hola</p>',
      "<p><strong><em><u>el medio-hermano</u></em></strong><br/>de l’amour</p>",
      '<p class="escena">* * *</p>',
      '<p class="sin-sangria">tras el corte</p>',
      "<p><br/></p>",
      "<p><br/></p>",
      "<p>—Adiós</p>",
    ],
    [
      "Capítulo 1 El viaje",
      "<h1>Capítulo 1<br/>El viaje</h1>",
      '<p class="epigrafe"><em>Ana &amp; Bea &lt;2&gt;</em></p>',
      "<h2>Alba</h2>",
      '<p class="sin-sangria">primero</p>',
    ],
    ["Sin título", "<h1><br/></h1>"],
  ]);
  const untitled = [scene(" ", block("paragraph", text("a"))), scene("Uno", block("paragraph", text("b")))];
  expect(chaptersOf(untitled, false).chapters).toEqual([
    { title: "Sin título", html: '<p class="sin-sangria">a</p>' },
    { title: "Uno", html: '<p class="sin-sangria">b</p>' },
  ]);
});

test("a line of a poem stays as far in as it was written in the e-book, too", () => {
  const poem = block("paragraph", text("Verde viento."), BREAK, text("  Verdes  ramas."));
  const { chapters } = chaptersOf([scene("", poem)]);
  expect(chapters[0]?.html).toBe('<p class="sin-sangria">Verde viento.<br/>\u00a0\u00a0Verdes  ramas.</p>');
});

test("the title and the breaks of a text that came without styles are those of the book, and not doubled", async () => {
  const plain = [{ title: "Capítulo 1", content: docFrom("CAPÍTULO 1", "Uno", "***", "Dos") }];
  const [, ...paragraphs] = paragraphsOf((await buildDocx(plain, { title: "El faro" })).bytes);
  expect(paragraphs).toEqual(["Heading1 center page: CAPÍTULO 1", "both: Uno", "center: * * *", "both: Dos"]);
  expect(chaptersOf(plain).chapters.map(({ html }) => html.split("\n")[0])).toEqual(["<h1>CAPÍTULO 1</h1>"]);
});

test("an e-book begins with its type, unpacked, and lists its chapters three times", async () => {
  const { bytes, chapters } = await buildEpub(BOOK, { title: " Ana & Bea's ", author: "M. <I>", now: NOW });
  expect(chapters).toBe(3);
  expect(strFromU8(bytes.subarray(30, 58))).toBe("mimetypeapplication/epub+zip");
  expect(Object.keys(unzipSync(bytes)).slice(3, 7)).toEqual([
    "OEBPS/title.xhtml",
    "OEBPS/cap-001.xhtml",
    "OEBPS/cap-002.xhtml",
    "OEBPS/cap-003.xhtml",
  ]);
  const inPackage = fileIn(bytes, "OEBPS/content.opf");
  expect(inPackage).toMatch(/<dc:identifier id="bookid">urn:tindra:[0-9a-z]{26}</);
  expect(inPackage).toContain("<dc:title>Ana &amp; Bea's</dc:title>\n<dc:creator>M. &lt;I&gt;</dc:creator>\n");
  expect(inPackage).toContain(">2026-12-31T10:20:30Z<");
  expect(inPackage).toContain('<itemref idref="title"/>\n<itemref idref="c1"/>\n<itemref idref="c2"/>');
  expect(fileIn(bytes, "OEBPS/nav.xhtml")).toContain('<li><a href="cap-002.xhtml">Capítulo 1 El viaje</a></li>');
  expect(fileIn(bytes, "OEBPS/toc.ncx")).toContain('<navPoint id="n3" playOrder="3">');
});

test("a book without text still has a table of contents, for one without is not valid", async () => {
  const { bytes, chapters, words } = await buildEpub([], { title: " \u0001 ", author: " \f", now: NOW });
  expect({ chapters, words }).toEqual({ chapters: 0, words: 0 });
  expect(fileIn(bytes, "OEBPS/nav.xhtml")).toContain('<ol>\n<li><a href="title.xhtml">Sin título</a></li>\n</ol>');
  expect(fileIn(bytes, "OEBPS/toc.ncx")).toContain('src="title.xhtml"');
  expect(fileIn(bytes, "OEBPS/content.opf")).not.toContain("dc:creator");
});

test("the glossary becomes a table in Spanish order", async () => {
  const word = (term: string, more: Partial<GlossaryEntry> = {}): GlossaryEntry => ({
    ...createMeta(NOW),
    term,
    aliases: [],
    definition: null,
    status: "undefined",
    ...more,
  });
  const glossary = [
    word("Capítulo 10"),
    word("árbol", { aliases: ["Ana", "Anita"], category: "Flora", definition: docFrom("Da sombra.", "", "Y fruta.") }),
    word("Capítulo 9"),
    word("Abeto"),
    word("Aba", { mergedInto: "otra" }),
  ];
  const { bytes, entries, words } = await buildGlossaryDocx(glossary, { title: "Glosario — Faro" });
  expect({ entries, words }).toEqual({ entries: 4, words: 4 });
  expect(paragraphsOf(bytes)).toEqual([
    "Title center: *Glosario — Faro*",
    ...[": *Palabra*", ": *Categoría*", ": *Definición*"],
    ...[": *Abeto*", ": ", ": (sin definir)"],
    ...[": *árbol*", ": *(Ana, Anita)*", ": Flora", ": Da sombra.", ": Y fruta."],
    ...[": *Capítulo 9*", ": ", ": (sin definir)", ": *Capítulo 10*", ": ", ": (sin definir)"],
  ]);
  expect((await buildGlossaryDocx(glossary, { title: "Glosario", onlyDefined: true })).entries).toBe(1);
});

function fileIn(zip: Uint8Array, name: string): string {
  return strFromU8(unzipSync(zip)[name] ?? new Uint8Array());
}

/** How each paragraph stands, then its text: *bold*, /italic/, _underlined_, ¶ for a line break. */
function paragraphsOf(docx: Uint8Array): string[] {
  const paragraphs = fileIn(docx, "word/document.xml").match(/<w:p[ >].*?<\/w:p>/gs) ?? [];
  return paragraphs.map((xml) => {
    const style = /<w:pStyle w:val="(\w+)"/.exec(xml)?.[1];
    const alignment = /<w:jc w:val="(\w+)"/.exec(xml)?.[1];
    const look = [style, alignment, xml.includes("<w:pageBreakBefore/>") && "page", /firstLine="(\d+)"/.exec(xml)?.[1]];
    const runs = (xml.match(/<w:r>.*?<\/w:r>/gs) ?? []).map((run) => {
      const signs = [run.includes("<w:b/>") && "*", run.includes("<w:i/>") && "/", run.includes("<w:u ") && "_"];
      const around = signs.filter(Boolean).join("");
      const words = run.includes("<w:br/>") ? "¶" : (/<w:t[^>]*>(.*)<\/w:t>/s.exec(run)?.[1] ?? "");
      return around + words + [...around].reverse().join("");
    });
    return `${look.filter(Boolean).join(" ")}: ${runs.join("")}`;
  });
}
