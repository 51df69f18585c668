import type { Editor } from "@tiptap/core";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openScene, sceneOf } from "./openScene.fixture";

const COPY = "{Control>}c{/Control}";
const CUT = "{Control>}x{/Control}";
const PASTE = "{Control>}v{/Control}";

test("a copy comes without its note, what was cut brings it along", async () => {
  const editor = openScene("|El faro{n} apagado|", "Fin.");
  await userEvent.keyboard(`${COPY}{Control>}{End}{/Control} ${PASTE}`);
  await expect.poll(() => sceneOf(editor)).toEqual(["El faro{n} apagado", "Fin. El faro apagado|"]);

  await userEvent.keyboard(`{Control>}{Home}{/Control}{Shift>}{End}{/Shift}${CUT}{Control>}{End}{/Control}${PASTE}`);
  await expect.poll(() => sceneOf(editor)).toEqual(["", "Fin. El faro apagadoEl faro{n} apagado|"]);
});

test("a sentence pasted over itself keeps its note", async () => {
  const editor = openScene("Un |faro{n} alto|.");
  await userEvent.keyboard(`${COPY}${PASTE}`);
  await expect.poll(() => sceneOf(editor)).toEqual(["Un faro{n} alto|."]);
});

test.each([
  ["a paragraph", ["|Uno", "# |Dos"], ["|Tres"], ["Uno", "|Tres"]],
  ["a title", ["|Uno", "|Dos"], ["# |Tres"], ["Uno", "# |Tres"]],
  ["the rest of a title", ["|Uno", "|Dos"], ["# Tr|es"], ["# TrUno", "# |es"]],
  ["an empty line", ["|Uno", "# |Dos"], ["|", "# Tres"], ["Uno", "|", "# Tres"]],
])("%s stays what it is when lines are pasted before it", async (_what, copied, target, after) => {
  openScene(...copied);
  await userEvent.keyboard(COPY);
  const editor = openScene(...target);
  await userEvent.keyboard(PASTE);
  await expect.poll(() => sceneOf(editor)).toEqual(after);
});

test("a copied scene break or blank line is seen in other programs, and is one again here", async () => {
  const editor = openScene("|Uno", "***", "Dos", "", "Tres|");
  const copied = Promise.withResolvers<string>();
  const hear = ({ clipboardData }: ClipboardEvent) => copied.resolve(clipboardData?.getData("text/html") ?? "");
  editor.view.dom.parentElement?.addEventListener("copy", hear);
  await userEvent.keyboard(`${COPY}{ArrowRight}{Enter}${PASTE}`);
  const { body } = new DOMParser().parseFromString(await copied.promise, "text/html");
  expect([...body.children].map(({ innerHTML }) => innerHTML)).toEqual(["Uno", "***", "Dos", "<br>", "Tres"]);
  const text = ["Uno", "***", "Dos", "", "Tres"];
  await expect.poll(() => sceneOf(editor)).toEqual([...text, ...text.with(-1, "Tres|")]);
});

test.each([
  ["dragged text brings its note along", false, ["apagado.", "Fin. |El faro{n}|"]],
  ["a dragged copy does not", true, ["El faro{n} apagado.", "Fin. |El faro|"]],
])("%s", (_rule, ctrlKey, after) => {
  const editor = openScene("|El faro{n}| apagado.", "Fin.");
  drag(editor, 3, editor.state.doc.content.size - 1, ctrlKey);
  expect(sceneOf(editor)).toEqual(after);
});

test.each([
  ["between two others", 13, ["Un faro |alto| y solo."]],
  ["to the end of a sentence", 20, ["Un faro y solo |alto|."]],
  ["before the first word", 1, ["|alto| Un faro y solo."]],
])("a word dragged %s has one space on each side", (_place, to, after) => {
  const editor = openScene("Un |alto| faro y solo.");
  drag(editor, 5, to);
  expect(sceneOf(editor)).toEqual(after);
});

test("a dragged line leaves the titles before and after it as they are", () => {
  const editor = openScene("|Uno", "# |Dos", "# Tres");
  drag(editor, 2, 11);
  expect(sceneOf(editor)).toEqual(["# Dos", "|Uno|", "# Tres"]);
});

function drag({ view }: Editor, from: number, to: number, ctrlKey = false): void {
  const dataTransfer = new DataTransfer();
  for (const [type, place] of [
    ["dragstart", from],
    ["drop", to],
  ] as const) {
    const { left: clientX, top: clientY } = view.coordsAtPos(place);
    view.dom.dispatchEvent(new DragEvent(type, { bubbles: true, clientX, clientY, ctrlKey, dataTransfer }));
  }
}

test("pasted pages become the author's kinds of text", () => {
  const editor = openScene("|");
  editor.view.pasteHTML(
    `<h1 class="x">Uno</h1><h2>Dos</h2><p data-style="epigraph">Tres</p><ul><li>Cuatro</li></ul><hr><blockquote>Cinco</blockquote>
     <p style='text-transform:uppercase'>Don <i>Luis</i></p>
     <p style="color: red"><b>Seis</b> <mark>y</mark> <mark data-work-hl="rojo">siete</mark><img src="https://x.test/y.png"></p>`,
  );
  expect(sceneOf(editor)).toEqual(["# Uno", "## Dos", "> Tres", "Cuatro", "***", "Cinco", "DON LUIS", "Seis y siete|"]);
  const marks = editor.state.doc.lastChild?.children.map((run) =>
    run.marks.map(({ type, attrs }) => [type.name, attrs]),
  );
  expect(marks).toEqual([[["bold", {}]], [], [["workHighlight", { color: "yellow" }]]]);
});

test("a text from a word processor comes without its comments, page ends, hidden words and what was struck out", () => {
  const editor = openScene("|");
  editor.view.pasteHTML(
    `<p><span style="mso-list:Ignore">-<span>&nbsp;&nbsp;&nbsp; </span></span>¿Vienes?</p><p>&nbsp;</p><p><i><br></i></p>
     <p><span style="mso-tab-count:1">&nbsp;&nbsp; </span>Salas <del>corrió</del><ins>anduvo</ins><span style="display:none;mso-hide:all"> solo</span><span class="MsoCommentReference">[A1]</span>.<br></p>
     <span><br clear=all style="mso-special-character:line-break;page-break-before:always">
     </span>
     <table><tr><td><p style="mso-element:dropcap-dropped;mso-dropcap-lines:3"><span>F</span></p></td></tr></table>
     <p>in.</p>
     <div style="mso-element:footnote-list"><br clear=all><hr></div>
     <div style="mso-element:comment-list"><p>[A1] ¿Seguro?</p></div>`,
  );
  expect(sceneOf(editor)).toEqual(["- ¿Vienes?", "", "", "Salas anduvo.", "Fin.|"]);
});

test.each([
  ["a word processor", '<a href="#_ftn1" name="_ftnref1"><span>[1]</span></a>', '<a href="#_ftnref1">[1]</a> ', "[1] "],
  [
    "another one",
    '<a class="sdfootnoteanc" href="#sdfootnote1sym"><sup>1</sup></a>',
    '<a class="sdfootnotesym" href="#sdfootnote1anc">1</a>',
    "¹",
  ],
  [
    "one on the web",
    '<sup><a href="https://x.test/d#ftnt1">[1]</a></sup><sup><a href="#cmnt1">[a]</a></sup>',
    '<a href="#ftnt_ref1">[1]</a> ',
    "[1] ",
  ],
])("no mark of a note from %s sticks to a word, and the notes stay", (_program, mark, back, before) => {
  const editor = openScene("|");
  editor.view.pasteHTML(
    `<p>El faro${mark}, el n.<sup>o</sup> 9 de 2 m<sup>2</sup>, <a href="#note1">solo</a>.</p><div><p>${back}Ardió.</p></div>`,
  );
  expect(sceneOf(editor)).toEqual(["El faro, el n.º 9 de 2 m², solo.", `${before}Ardió.|`]);
});

test.each([
  ["a word processor", "<p>", "</p>", "<p>&nbsp;</p>"],
  ["a word processor on the web", "<p>", "</p>", "<br>"],
  [
    "another one",
    "<div><p>",
    '<span class="EOP">&nbsp;</span></p></div>',
    '<div><p><span class="EOP">&nbsp;</span></p></div>',
  ],
  ["a letter", "<div>", "</div>", "<div><br></div>"],
])("the blank line that parts two scenes in %s stays in the book", (_program, start, end, blankLine) => {
  const editor = openScene("|");
  const paragraphs = ["Capítulo 1", "", "Uno.", "Dos.", "", "Tres.", "Cuatro."];
  editor.view.pasteHTML(paragraphs.map((text) => (text ? start + text + end : blankLine)).join("\n"));
  expect(sceneOf(editor)).toEqual([...paragraphs.slice(0, -1), "Cuatro.|"]);
  const kept = editor.state.doc.children.map(({ attrs }) => attrs.keepBlank);
  expect(kept).toEqual([false, false, false, false, true, false, false]);
});

test.each([
  ["el ", ["Era el |faro."]],
  [" alto", ["Era  alto|faro."]],
  ["\n  —Ya ", ["Era —Ya |faro."]],
])("words from elsewhere keep the blanks around them: %j", (text, after) => {
  const editor = openScene("Era |faro.");
  const clipboardData = new DataTransfer();
  clipboardData.setData("text/html", `<span>${text}</span>`);
  clipboardData.setData("text/plain", text);
  editor.view.dom.dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }));
  expect(sceneOf(editor)).toEqual(after);
});

test.each([
  ["a page that ends in a paragraph", "<p><span>Uno.</span><span><br style='page-break-before:always'></span>Dos.</p>"],
  ["a page that ends before a title", "Uno.<h1><span><br style='page-break-before:always'></span>Dos.</h1>", "# Dos."],
  ["centred lines", "<center>Uno.</center><center>Dos.</center>"],
  ["parts of a web page", "<nav>Uno.</nav><main>Dos.</main>"],
  ["terms", "<dl><dt>Uno.</dt><dt>Dos.</dt></dl>"],
  [
    "lines that only look like lines",
    "<p><span style='display:block'>Uno.</span><span style='display: flex'>Dos.</span></p>",
  ],
  ["a line that only looks like one, and words behind it", "<p><b style='display:block'>Uno.</b>Dos.</p>"],
  ["two lines below a paragraph", "<p>Uno.</p>Dos.<br>Tres.", "Dos./Tres."],
  [
    "signs of another font",
    "Uno.<p><span style='font-family:Wingdings'><span style='mso-list:Ignore'>§ </span></span>Dos.</p>",
    "• Dos.",
  ],
])("%s: no two words run into one", (_what, html, second = "Dos.") => {
  const editor = openScene("|");
  editor.view.pasteHTML(html);
  expect(sceneOf(editor)).toEqual(["Uno.", `${second}|`]);
});

test("a web page that parts its paragraphs by two breaks brings paragraphs", () => {
  const editor = openScene("|");
  editor.view.pasteHTML("<span>—¿Vienes?</span><br>\n<br><span>—No, <i>Inés.<br>Nunca</i></span>.");
  expect(sceneOf(editor)).toEqual(["—¿Vienes?", "—No, Inés./Nunca.|"]);
});

test("a pasted list keeps its numbers, and a line of a poem the tab that sets it in", () => {
  const editor = openScene("|");
  editor.view.pasteHTML(
    `<ol start="1984"><li>Fue un año duro.<ol><li><p>Sin pan.</p></li></ol></li><li><p><i>Pasó.</i></p></li></ol>
     <p>Verde viento.<br>
     <span style="mso-tab-count:1">&nbsp;&nbsp; </span>Verdes<span style="mso-tab-count:1">&nbsp; </span>ramas.</p>`,
  );
  const poem = "Verde viento./\u2003Verdes ramas.|";
  expect(sceneOf(editor)).toEqual(["1984. Fue un año duro.", "1. Sin pan.", "1985. Pasó.", poem]);
});

test("an accent that comes apart from its letter joins it, and hyphens hidden in a word stay behind", () => {
  const editor = openScene("|");
  editor.view.pasteText("Ine\u0301s ca\u00adlla ");
  editor.view.pasteHTML("<i>Ine\u0301s ca&shy;lla</i>");
  expect(sceneOf(editor)).toEqual(["In\u00e9s calla In\u00e9s calla|"]);
});

test("lines that a letter or a PDF cut become whole paragraphs again", () => {
  const editor = openScene("|");
  editor.view.pasteText(
    `En un lugar de la Mancha, de cuyo nombre no quiero acordarme,
no ha mucho tiempo que vivía un hidalgo de los de lanza en as\u00ad-
tillero, adarga antigua, rocín flaco y galgo corredor.

Una olla de algo más vaca que carnero, salpicón las más noches,
duelos y quebrantos los sábados.`,
  );
  expect(sceneOf(editor)).toEqual([
    "En un lugar de la Mancha, de cuyo nombre no quiero acordarme, no ha mucho tiempo que vivía un hidalgo de los de lanza en astillero, adarga antigua, rocín flaco y galgo corredor.",
    "Una olla de algo más vaca que carnero, salpicón las más noches, duelos y quebrantos los sábados.|",
  ]);
});

test("a blank line of plain text stays where it parts two scenes", () => {
  const editor = openScene("|");
  editor.view.pasteText("Uno.\n\nDos.\n\n\n\nTres.\n\nCuatro.");
  expect(sceneOf(editor)).toEqual(["Uno.", "Dos.", "", "Tres.", "Cuatro.|"]);
  expect(editor.state.doc.child(2).attrs.keepBlank).toBe(true);
});

test("pasted lines become paragraphs, and no typing aid touches them", () => {
  const editor = openScene("# |Uno|");
  editor.view.pasteText('- "Hola"\n\n***\r\n\tFin');
  expect(sceneOf(editor)).toEqual(['# - "Hola"', "***", "Fin|"]);
});
