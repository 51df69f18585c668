import { strToU8, unzipSync, zipSync } from "fflate";
import { expect, test } from "vitest";
import type { SceneNode } from "../scene/sceneContent";
import type { ImportOptions } from "./importReport";
import { parseManuscriptFile } from "./parseManuscriptFile";

const SIGNS: Readonly<Record<string, string>> = {
  chapterTitle: "# ",
  subtitle: "## ",
  epigraph: "> ",
  sceneBreak: "***",
  hardBreak: "|",
  bold: "*",
  italic: "/",
  underline: "_",
};

function show({ type, text = "", marks = [], content = [] }: SceneNode): string {
  const signs = marks.map((mark) => SIGNS[mark.type]);
  return [SIGNS[type], ...signs, text, ...signs.reverse(), ...content.map(show)].join("");
}

/** The blocks of each section; what was counted stands last. */
async function read(name: string, text: string | Uint8Array, options?: ImportOptions): Promise<readonly string[]> {
  const bytes = typeof text === "string" ? strToU8(text) : text;
  const { sections, warnings } = await parseManuscriptFile({ name, bytes }, options);
  const counted = warnings.map(({ code, count }) => `${code} ${count}`);
  return [...sections.flatMap(({ content }) => content.content.map(show)), ...counted];
}

/** A Word file with these paragraphs: "Style: text", or XML as it stands. */
function wordFile(paragraphs: readonly string[], numbering = "", moreStyles = ""): Uint8Array {
  const names = ["Capítulo", "Epígrafe", "Subtítulo", "heading 3", "toc 1"];
  const body = paragraphs.map((text) => {
    if (text.startsWith("<w:")) return text;
    const [, style = "", rest = text] = /^([^:]+): (.*)$/.exec(text) ?? [];
    const properties = style && `<w:pPr><w:pStyle w:val="s${names.indexOf(style)}"/></w:pPr>`;
    return `<w:p>${properties}<w:r><w:t xml:space="preserve">${rest}</w:t></w:r></w:p>`;
  });
  const styles = names.map(
    (name, i) => `<w:style w:type="paragraph" w:styleId="s${i}"><w:name w:val="${name}"/></w:style>`,
  );
  const part = (tag: string, inside: string) =>
    strToU8(`<w:${tag} xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">${inside}</w:${tag}>`);
  const relationship = (type: string, target: string) =>
    `<Relationship Id="${type}" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/${type}" Target="${target}"/>`;
  const relationships = (...all: readonly string[]) =>
    strToU8(
      `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${all.join("")}</Relationships>`,
    );
  return zipSync({
    "[Content_Types].xml": strToU8('<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"/>'),
    "_rels/.rels": relationships(relationship("officeDocument", "word/document.xml")),
    "word/_rels/document.xml.rels": relationships(
      relationship("styles", "styles.xml"),
      relationship("numbering", "numbering.xml"),
      relationship("comments", "comments.xml"),
    ),
    "word/document.xml": part("document", `<w:body>${body.join("")}</w:body>`),
    "word/styles.xml": part("styles", styles.join("") + moreStyles),
    "word/comments.xml": part("comments", '<w:comment w:id="0"><w:p><w:r><w:t>¿Seguro?</w:t></w:r></w:p></w:comment>'),
    "word/fontTable.xml": part("fonts", '<w:font w:name="Adornos"><w:charset w:val="02"/></w:font>'),
    ...(numbering && { "word/numbering.xml": part("numbering", numbering) }),
  });
}

const WIDE = "y nadie subía ya al faro desde que el mar se llevó la escalera";
const BREAKS = ["***", "* * *", "---", "=~=", "#", "· · ·"];

test.each<[string, string, string, readonly string[], ImportOptions?]>([
  ["lines", "a.txt", "\r\rUno\r\n  Dos\ttres\n\n\nCuatro", ["Uno", "Dos tres", "Cuatro"]],
  [
    "lines cut at a width",
    "a.txt",
    `${WIDE}\n${WIDE}\n\n${WIDE}\n${WIDE}\nFin`,
    [`${WIDE} ${WIDE}`, `${WIDE} ${WIDE} Fin`],
  ],
  [
    "paragraphs of such lines without a blank one below",
    "a.txt",
    `${`${WIDE}\n`.repeat(5)}${WIDE} mis-\nmo.\n${WIDE}\n${WIDE}.\n—Sí.`,
    [`${`${WIDE} `.repeat(6)}mismo.`, `${WIDE} ${WIDE}.`, "—Sí."],
  ],
  [
    "such paragraphs that are only set in",
    "a.txt",
    `   ${WIDE}\n${WIDE},\ny bajó.\n   ${WIDE}.\n   -Sí -dijo.\n   ${WIDE}\n${WIDE}:\n   -No.`,
    [`${WIDE} ${WIDE}, y bajó.`, `${WIDE}.`, "-Sí -dijo.", `${WIDE} ${WIDE}:`, "-No."],
  ],
  [
    "lines and pages that end by signs of their own",
    "a.txt",
    "Uno,\vdos.\fTres\fcuatro.\r\n\x1a",
    ["Uno,", "dos.", "Tres", "cuatro."],
  ],
  ["such signs in Markdown", "a.md", "Uno,\vdos.\fTres.", ["Uno,|dos.", "Tres."]],
  ["a row of signs for quotes", "a.md", `> Uno\n\n${">".repeat(2000)}\nDos`, ["Uno", `${">".repeat(2000)}|Dos`]],
  [
    "lines cut at a width, and thousands of blank ones",
    "a.md",
    `${`${WIDE}\n`.repeat(4)}${"\n".repeat(5000)}Fin`,
    [Array(4).fill(WIDE).join(" "), "Fin"],
  ],
  [
    "verses among them that end with half a word",
    "a.txt",
    `${`${WIDE}\n`.repeat(20)}no te dirá el boquirru-\nque no pones bien los de-`,
    [`${`${WIDE} `.repeat(20)}no te dirá el boquirru- que no pones bien los de-`],
  ],
  [
    "a list of long lines",
    "a.txt",
    `${`El faro y ${WIDE}\n`.repeat(5)}Fin`,
    [...Array(5).fill(`El faro y ${WIDE}`), "Fin"],
  ],
  [
    "a few odd lines among them",
    "a.txt",
    `${`${WIDE}\n`.repeat(30)}${WIDE}${WIDE.slice(20)}\nFin`,
    [`${`${WIDE} `.repeat(30)}${WIDE}${WIDE.slice(20)} Fin`],
  ],
  [
    "a dialogue with lines of much the same length",
    "a.txt",
    `${`—${WIDE}.\n`.repeat(5)}Fin`,
    [...Array(5).fill(`—${WIDE}.`), "Fin"],
  ],
  ["signs from a font of signs", "a.txt", "\uf0b7 pan \uf0e0 vino\n\uf0a7 sal", ["• pan → vino", "• sal"]],
  ["dialogue", "a.txt", "– Hola\n—  Hola\n- Hola\n-Hola", ["—Hola", "—Hola", "—Hola", "-Hola", "dashNormalized 1"]],
  [
    "scene breaks",
    "a.txt",
    [...BREAKS, "**", "———", "····"].join("\n"),
    [...BREAKS.map(() => "***"), "**", "———", "····"],
  ],
  ["plain text alone", "a.txt", "***\n- Hola\nPrólogo", ["***", "- Hola", "Prólogo"], { styles: "none" }],
  [
    "chapter headings",
    "a.txt",
    "Capítulo 3: La llegada\nCAPI\u0301TULO IV\nPrólogo.\nCapítulo 12345\nCapítulo 3a",
    ["# Capítulo 3: La llegada", "# CAPÍTULO IV", "# Prólogo.", "Capítulo 12345", "Capítulo 3a"],
    { detectChapterHeadings: true },
  ],

  [
    "Markdown",
    "a.md",
    "# Uno\n\nA *b* **c**  \nd\\\n\n***\n\n### Tres\n#",
    ["# Uno", "A /b/ *c*|d\\", "***", "# Tres"],
  ],
  ["underlining", "a.md", "<u>**a** b</u> c <u>d *e*", ["*_a_*_ b_ c _d _/_e_/"]],
  [
    "items of lists",
    "a.md",
    "- ¿Vienes?\n- *No.*\n\n1984. Fue duro.\n\n* pan\n\n\\- Sí.",
    ["—¿Vienes?", "—/No./", "1984. Fue duro.", "• pan", "—Sí.", "dashNormalized 3"],
  ],
  [
    "lists of tasks",
    "a.md",
    "- [x] *llamar*\n- [ ] ir\n\ny\n\n- [X] a\n\n- b",
    ["[x] /llamar/", "[ ] ir", "y", "[X] a", "—b", "dashNormalized 1"],
  ],
  [
    "tables and pictures",
    "a.md",
    "|a|b|\n|-|-|\n|c|d|\n\ne ![x](y)",
    ["a", "b", "c", "d", "e", "tables 1", "images 1"],
  ],
  [
    "cells beyond the first row of a table",
    "a.md",
    "a|b\n-|-\nc|d \\| e|*f*|g\n\n|h|\n|-|\n|i||j|",
    ["a", "b", "c", "d | e", "/f/", "g", "h", "i", "j", "tables 2"],
  ],
  ["paragraphs set in", "a.md", "\t*Uno*\n\n\t- Dos", ["/Uno/", "—Dos", "dashNormalized 1"]],
  [
    "code of a page",
    "a.md",
    '<div>Uno<br>dos</div>\n\n<!-- no -->\n\n<hr>\n\ntres<br/>cuatro <img src="a.png">\n\n<table><colgroup><col></colgroup><td>seis</table>',
    ["Uno|dos", "***", "tres|cuatro", "seis", "comments 1", "images 1"],
  ],
  [
    "paragraphs and cells of a page that stand in one line",
    "a.md",
    "<p>Uno.</p><p><b>Dos.</b></p>\n\n<table>\n<tr><td><i>a</i></td><td>b</td></tr>\n<tr><td>c</td></tr></table>\n\n*Uno*</p><p>dos\n\n# Tres</h1><p>Fin",
    ["Uno.", "Dos.", "a", "b", "c", "/Uno/", "dos", "# Tres", "Fin"],
  ],
  ["characters that nobody sees", "a.md", "# U\x1fno\n\nDos.\n\0", ["# Uno", "Dos."]],
  [
    "scripts of a page, and what only looks like one",
    "a.md",
    "<script>\na\n\nb\n</script> Uno\n\ndos<script>c</script> tres\n\n<script de la obra>\n\n# Cuatro\n\n<!-- cinco\n\nseis",
    ["Uno", "dos tres", "<script de la obra>", "# Cuatro", "<!– cinco", "seis"],
  ],
  [
    "converted Markdown",
    "a.md",
    `---Hola ---dijo---.\n\n${`${WIDE}\n`.repeat(4)}`,
    ["—Hola —dijo—.", Array(4).fill(WIDE).join(" ")],
  ],
  [
    "what only looks like Markdown",
    "a.md",
    "1.\n\n[Ana]: Sí\n\n[Ana](riendo) Sí, [aquí](https://a.es).\n\n&mdash;Hola, <buscar un nombre>.\n\n[ver][1]\n\n[1]: https://a.es",
    ["1.", "[Ana]: Sí", "[Ana](riendo) Sí, aquí.", "—Hola, <buscar un nombre>.", "ver"],
  ],
  ["data at the top", "a.md", "---\ntitle: Uno\ntags:\n  - a\n- b\n---\nDos", ["Dos", "frontMatter 1"]],
  [
    "a dialogue between two breaks",
    "a.md",
    "---\n- Uno\n\n---\nDos",
    ["***", "—Uno", "***", "Dos", "dashNormalized 1"],
  ],

  ["RTF", "a.rtf", "{\\rtf1{\\fonttbl Arial;}Uno\\par\n D{\\b o\\i s}\\line tres}", ["Uno", "D*o**/s/*|tres"]],
  ["letters of RTF", "a.rtf", "{\\rtf1\\'e1\\u241? {\\uc2\\u-10179ab\\u-8704ab}\\u8212} fin\\{", ["áñ 😀— fin{"]],
  ["raised signs", "a.rtf", "{\\rtf1 9 m{\\super 2} 5.\\super a\\nosupersub  a}", ["9 m² 5.ª a"]],
  ["signs of Windows", "a.rtf", "{\\rtf1\\ansi \\'97\\'93Hola\\'94\\'85 5\\'80}", ["—“Hola”… 5€"]],
  ["another alphabet", "a.rtf", "{\\rtf1\\ansicpg1251 \\'e1\\'e2}", ["бв"]],
  ["an old Macintosh", "a.rtf", "{\\rtf1\\mac\\ansicpg10000 Ca\\'96a}", ["Caña"]],
  ["letters of several bytes", "a.rtf", "{\\rtf1\\ansicpg65001 \\'c3\n\\'b1{\\b\\'c3\\'a1}}", ["ñ*á*"]],
  [
    "deleted and moved text, and notes of RTF",
    "a.rtf",
    "{\\rtf1 Uno{\\deleted dos}{\\mvf tres}{\\footnote a\\par b} tres{\\*\\annotation ¿?}}",
    ["Uno tres", "footnotes 1", "comments 1"],
  ],
  [
    "a deletion over the end of a paragraph of RTF",
    "a.rtf",
    "{\\rtf1 Uno {\\deleted dos\\par tres }cuatro\\par Fin}",
    ["Uno cuatro", "Fin"],
  ],
  [
    "a line between scenes of RTF",
    "a.rtf",
    "{\\rtf1\\pard\\brdrt\\brdrnone\\brdrb\\brdrs Uno\\par Dos\\par\\pard\\brdrt\\brdrs\\brdrb\\brdrs Tres\\par\\pard Fin}",
    ["Uno", "Dos", "***", "Tres", "Fin"],
  ],
  [
    "blank lines between scenes, though not around titles",
    "a.rtf",
    `{\\rtf1 ${["I", "", "Uno.", "Dos.", "", "", "Lugo, 1943", "", ...Array(9).fill("Tres."), "", "***", "Fin."].join("\\par ")}}`,
    ["I", "Uno.", "Dos.", "", "Lugo, 1943", ...Array(9).fill("Tres."), "***", "Fin."],
  ],
  [
    "blank lines between scenes of plain text",
    "a.txt",
    "Uno.\nDos.\n\nTres.\nCuatro.\n",
    ["Uno.", "Dos.", "", "Tres.", "Cuatro."],
  ],
  [
    "more blank lines below a scene of plain text",
    "a.txt",
    "Uno.\n\nDos.\n\n\nTres.\n\nCuatro.",
    ["Uno.", "Dos.", "", "Tres.", "Cuatro."],
  ],
  [
    "blank lines below each paragraph, and more below a scene",
    "a.rtf",
    "{\\rtf1 Uno.\\par\\par Dos.\\par\\par\\par Tres.\\par\\par Cuatro.}",
    ["Uno.", "Dos.", "", "Tres.", "Cuatro."],
  ],
  [
    "ends of pages, columns and lines of RTF",
    "a.rtf",
    "{\\rtf1 Se fue.\\page Cap\\'edtulo 2\\par\\page Uno,\\lbr3 dos.\\column Tres.\\page\\par Fin.}",
    ["Se fue.", "Capítulo 2", "Uno,|dos.", "Tres.", "Fin."],
  ],
  [
    "underlined titles",
    "a.txt",
    "Adiós.\n------\n\nCapítulo 2\n==========\n\nDos.",
    ["Adiós.", "***", "Capítulo 2", "Dos."],
  ],
  [
    "boxes of RTF",
    "a.rtf",
    "{\\rtf1 Uno{\\shp{\\*\\shpinst{\\sp{\\sn a}{\\sv 1}}{\\shptxt Dos\\par Tres}}{\\shprslt{\\*\\do{\\dptxbxtext Dos\\par}}}} y{\\*\\do{\\dptxbxtext Cuatro\\par}}{\\shp{\\*\\shpinst{\\sp{\\sn gtextUNICODE}{\\sv Cinco}}}} m\\'e1s\\par Fin}",
    ["Uno y más", "Dos", "Tres", "Cuatro", "Cinco", "Fin"],
  ],
  [
    "a large first letter of RTF",
    "a.rtf",
    "{\\rtf1{\\pard\\dropcapli3 L\\par}\\pard a casa\\par Fin}",
    ["La casa", "Fin"],
  ],
  [
    "what stands in RTF unseen, and capitals that are only seen",
    "a.rtf",
    "{\\rtf1 Ana{\\xe {\\v Ana}} {\\v no}{\\tc {\\v Uno}}vino.\\par{\\v Nada\\par}{\\caps s\\'ed}}",
    ["Ana vino.", "SÍ", "hiddenText 2"],
  ],
  [
    "an alphabet for each font",
    "a.rtf",
    `{\\rtf1\\ansicpg1251\\deff1{\\fonttbl{\\f0\\fcharset204 Arial;}{\\f1\\fcharset0 Arial;}{\\f2\\fcharset77 Times;}{\\f3\\fcharset2{\\*\\panose 05}Symbol;}}
    {\\f0\\'cc\\'e8\\'f0} ca\\'f1a {\\f2 ca\\'96a}{\\f3\\'b7\\u-3999?}{\\field{\\*\\fldinst {SYMBOL 151 \\\\f "Arial"}}{\\fldrslt\\'97}}\\f0\\plain \\'f1}`,
    ["Мир caña caña•α—ñ"],
  ],
  [
    "pictures of RTF that stand there twice, a line that was drawn, and signs before the items of a list",
    "a.rtf",
    "{\\rtf1{\\*\\listtable{\\leveltext\\u61589 ?;}}{\\listtext\\pard\\plain \\u61589\\'3f\\tab}Uno{\\*\\shppict{\\pict 00}}{\\nonshppict{\\pict 00}}{\\shp{\\*\\shpinst{\\sp{\\sn pib}{\\sv{\\pict 00}}}}}{\\shp{\\*\\shpinst{\\sp{\\sn shapeType}{\\sv 20}}}}}",
    ["• Uno", "images 3"],
  ],
  [
    "words that Word puts above others in RTF",
    "a.rtf",
    `{\\rtf1 Uno {\\field{\\*\\fldinst { EQ \\\\* "Font:Arial" \\\\o(\\\\s\\\\up 10(gu\\u237\\'eda),base)}}{\\fldrslt {}}}}`,
    ["Uno guía base", "equations 1"],
  ],
  ["an old text of MS-DOS", "a.rtf", "{\\rtf1\\pca Espa\\'a4a \\'b5}", ["España Á"]],
  [
    "cells of RTF",
    "a.rtf",
    "{\\rtf1 a\\nestcell b\\nestcell{\\nonesttables\\par}c\\cell d{\\v\\cell}e\\cell\\row\\bin3 {{{\\emdash Hola}",
    ["a b", "c d e", "—Hola"],
  ],
  [
    "a word with a style of its own, and a list, from OpenOffice.org",
    "a.rtf",
    "{\\rtf1{\\fonttbl{\\f3\\fcharset128 OpenSymbol;}}Lleg\\'f3 {\\i0\\*\\cs7 muy} tarde{\n\\*\\x no}.\\par{\\listtext\\f3 \\'96\\tab}Hola}",
    ["Llegó muy tarde.", "—Hola"],
  ],
  [
    "links and frames from AbiWord",
    "a.rtf",
    '{\\rtf1 Uno {\\field{\\*\\fldinst HYPERLINK "a"}{\\*\\fldrslt{dos}}} tres{\\shp{\\*\\shpinst{\\abiframeprops a:b}{\\shptxt Cuatro}}}}',
    ["Uno dos tres", "Cuatro"],
  ],
  [
    "remains behind the text, but not behind a brace too many",
    "a.rtf",
    "{\\rtf1 Uno\\par}\r\nDos}\r\n\\par Tres}\r\n\0 no",
    ["Uno", "Dos", "Tres"],
  ],
])("%s", async (_what, name, text, expected, options) => {
  expect(await read(name, text, options)).toEqual(expected);
});

test("a novel that was cut at any width comes in as it was, with blank lines between its paragraphs or set in", async () => {
  const paragraphs = [
    "En un lugar de la Mancha, de cuyo nombre no quiero acordarme, no ha mucho tiempo que vivía un hidalgo de los de lanza en astillero, adarga antigua, rocín flaco y galgo corredor.",
    "-Mire vuestra merced -respondió Sancho- que aquellos que allí se parecen no son gigantes, sino molinos de viento, y lo que en ellos parecen brazos son las aspas.",
    "-Bien parece.",
    "-Calla, amigo Sancho -respondió don Quijote-, que las cosas de la guerra, más que otras, están sujetas a continua mudanza. Y diciendo esto, dio de espuelas a su caballo Rocinante, sin atender a las voces que su escudero le daba:",
    "-¡Non fuyades!",
  ];
  for (let width = 50; width <= 80; width++) {
    const cut = new RegExp(`(.{1,${width}})(?: |$)`, "g");
    const linesOf = (text: string) => text.replace(cut, "$1\n").trimEnd();
    const apart = paragraphs.map(linesOf).join("\n\n");
    const setIn = paragraphs.map((text) => linesOf(`   ${text}`)).join("\n");
    expect(await read("a.txt", apart), `${width}`).toEqual(paragraphs);
    expect(await read("a.txt", setIn), `${width}, set in`).toEqual(paragraphs);
  }
});

test.each(["a.txt", "a.md"])("divided words come in whole, and asides stay closed: %s", async (name) => {
  const endings = [
    ["Su ex-marido subía, porque Ana", "Su ex-marido subía, porque Ana"],
    ["esca-\nlera", "escalera"],
    ["esca\u00ad\nlera", "escalera"],
    ["esca\u2010\nlera", "escalera"],
    ["esca\u00ad-\nlera", "escalera"],
    ["ESCA-\nLERA", "ESCALERA"],
    ["Jean-\nLuc", "Jean-Luc"],
    ["ex-\nmarido", "ex-marido"],
    ["—Voy -dijo Ana-\nporque", "—Voy -dijo Ana- porque"],
    ["-dijo Ana, mi-\nrando-", "-dijo Ana, mirando-"],
  ];
  const [cut, whole] = [0, 1].map((side) => endings.map((ending) => `${WIDE} ${ending[side]}`).join(" "));
  expect(await read(name, cut ?? "")).toEqual([whole]);
});

test("Word's styles say what a paragraph is, and its lists keep their dashes and numbers", async () => {
  const item = (list: number, text: string) =>
    `<w:p><w:pPr><w:numPr><w:ilvl w:val="0"/><w:numId w:val="${list}"/></w:numPr></w:pPr><w:r><w:t>${text}</w:t></w:r></w:p>`;
  const raised = (before: string, text: string) =>
    `<w:r><w:t xml:space="preserve">${before}</w:t></w:r><w:r><w:rPr><w:vertAlign w:val="superscript"/></w:rPr><w:t>${text}</w:t></w:r>`;
  const list = (id: number, format: string, text: string) =>
    `<w:abstractNum w:abstractNumId="${id}"><w:lvl w:ilvl="0"><w:start w:val="4"/><w:numFmt w:val="${format}"/>` +
    `<w:lvlText w:val="${text}"/></w:lvl></w:abstractNum><w:num w:numId="${id}"><w:abstractNumId w:val="${id}"/></w:num>`;
  const anew =
    '<w:num w:numId="4"><w:abstractNumId w:val="2"/><w:lvlOverride w:ilvl="0"><w:startOverride w:val="4"/></w:lvlOverride></w:num>';
  const file = wordFile(
    [
      "toc 1: Capítulo 1",
      '<w:sdt><w:sdtPr><w:docPartGallery w:val="Table of Contents"/></w:sdtPr><w:p><w:r><w:t>Índice</w:t></w:r></w:p></w:sdt>',
      "Capítulo: Uno",
      "heading 3: Tres",
      "Subtítulo: La llegada",
      "Epígrafe: Nadie",
      "Epígrafe: subía",
      '<w:p><w:pPr><w:framePr w:dropCap="drop" w:lines="3"/></w:pPr><w:r><w:t>L</w:t></w:r></w:p>',
      '<w:p w:rsidR="00A1"><w:pPr><w:jc w:val="both"/></w:pPr><w:r><w:t>a casa</w:t></w:r></w:p>',
      '<w:p><w:r><w:rPr><w:b/></w:rPr><w:t>Dos</w:t><w:br/></w:r><w:r><w:t>lí\u00ad</w:t></w:r><w:dir><w:r><w:t>neas </w:t></w:r></w:dir><w:r><w:rPr><w:caps/></w:rPr><w:t>aquí</w:t></w:r><w:r><w:commentReference w:id="0"/></w:r></w:p>',
      `<w:p>${raised("La 5.", "a")}${raised(" cabe en 9 m", "2")}${raised(", el 1.", "er")}</w:p>`,
      item(1, "¿Vienes?"),
      item(2, "No."),
      item(2, "Nunca."),
      item(3, "pan"),
      item(4, "Otra vez."),
      item(2, "Y más."),
      ...["Ya", "Fin."].map(
        (text) => `<w:p><w:pPr><w:pBdr><w:bottom w:val="dotted"/></w:pBdr></w:pPr><w:r><w:t>${text}</w:t></w:r></w:p>`,
      ),
      '<w:p><w:r><w:pict><v:rect xmlns:v="v" xmlns:o="o" o:hr="t"/></w:pict></w:r></w:p>',
    ],
    [list(1, "bullet", "-"), list(2, "upperRoman", "%1."), list(3, "bullet", "\uf0b7"), anew].join(""),
  );
  const lists = [
    "—¿Vienes?",
    "IV. No.",
    "V. Nunca.",
    "• pan",
    "IV. Otra vez.",
    "V. Y más.",
    "Ya",
    "Fin.",
    "***",
    "***",
    "comments 1",
    "dashNormalized 1",
  ];
  expect(await read("a.docx", file)).toEqual([
    "# Uno",
    "# Tres",
    "## La llegada",
    "> Nadie",
    "> subía",
    "La casa",
    "*Dos*|líneas AQUÍ",
    "La 5.ª cabe en 9 m², el 1.er",
    ...lists,
  ]);
  expect((await read("a.docx", file, { styles: "none" })).slice(0, 9)).toEqual([
    ...["Uno", "Tres", "La llegada", "Nadie", "subía", "La casa", "*Dos*|líneas AQUÍ"],
    "La 5.ª cabe en 9 m², el 1.er",
    "- ¿Vienes?",
  ]);
});

const run = (inside: string) => `<w:r>${inside}</w:r>`;
const words = (text: string) => run(`<w:t xml:space="preserve">${text}</w:t>`);
const box = (text: string) => `<w:txbxContent><w:p>${words(text)}</w:p></w:txbxContent>`;
const sign = (font: string, char: string) => run(`<w:sym w:font="${font}" w:char="${char}"/>`);

test.each<[string, readonly string[], readonly string[]]>([
  [
    "a page or a column that ends in a paragraph",
    [`${words("Fin.")}${run('<w:br w:type="page"/>')}${words("Dos")}${run('<w:br w:type="column"/>')}`],
    ["Fin.", "Dos"],
  ],
  [
    "signs that were chosen from a font",
    [
      `${sign("Arial", "2014")}${words("Espa")}${sign("Arial", "00F1")}${words("a ")}${sign("Wingdings", "F04A")}${sign("Bookshelf", "F04A")}${sign("Adornos", "F04A")}${sign("Calibri", "F097")}${run('<w:rPr><w:rFonts w:ascii="Symbol"/></w:rPr><w:t>\uf061</w:t>')}`,
    ],
    ["—España ☺—α", "symbols 2"],
  ],
  [
    "boxes of any shape, also where old programs only get a picture",
    [
      `${words("Uno")}${run(`<w:pict><v:oval><v:textbox>${box("dos")}</v:textbox></v:oval><v:shape><v:textpath string="El faro"/></v:shape></w:pict>`)}`,
      `${run(`<mc:AlternateContent><mc:Choice><w:drawing><wps:txbx>${box("tres")}</wps:txbx></w:drawing></mc:Choice><mc:Fallback><w:pict><v:imagedata r:id="styles"/></w:pict></mc:Fallback></mc:AlternateContent>`)}${words("Y")}`,
    ],
    ["Uno", "El faro", "dos", "Y", "tres"],
  ],
  [
    "a large first letter with a bookmark behind it, and a last paragraph whose end was deleted",
    [
      `<w:pPr><w:framePr w:dropCap="drop"/></w:pPr>${words("L")}</w:p><w:bookmarkEnd w:id="0"/><w:p>${words("a casa")}`,
      `<w:pPr><w:rPr><w:del/></w:rPr></w:pPr>${words("ardía.")}`,
    ],
    ["La casa", "ardía."],
  ],
  [
    "a line that was drawn",
    [`${words("Uno")}${run("<w:pict><v:shapetype/><v:line/></w:pict>")}`, words("Dos")],
    ["Uno", "Dos", "images 1"],
  ],
  [
    "pictures, links, notes and comments that are missing",
    [
      `${run('<a:blip r:embed="r7"/><v:imagedata r:id="r8"/>')}<w:hyperlink r:id="r9">${words("Uno")}</w:hyperlink>${run('<w:footnoteReference w:id="4"/><w:commentReference w:id="4"/><w:commentReference w:id="0"/>')}`,
    ],
    ["Uno", "missing 5", "comments 1"],
  ],
  [
    "other files in it",
    [`${words("Uno")}</w:p><w:altChunk r:id="r1"/><w:p><w:subDoc r:id="r2"/></w:p><w:p>${words("Dos")}`],
    ["Uno", "Dos", "insertedFiles 2"],
  ],
  [
    "hidden words",
    [
      `${words("Uno")}${run("<w:rPr><w:vanish/></w:rPr><w:t> dos</w:t>")}`,
      `<w:pPr><w:pStyle w:val="secret"/></w:pPr>${words("tres")}${run('<w:rPr><w:vanish w:val="0"/></w:rPr><w:t>cuatro</w:t>')}`,
      `<w:pPr><w:pStyle w:val="secret"/></w:pPr>${words("cinco")}`,
    ],
    ["Uno", "cuatro", "hiddenText 3", "unrecognizedStyles 1"],
  ],
  [
    "the look of a word that comes from a style",
    [
      `${run('<w:rPr><w:rStyle w:val="aside"/></w:rPr><w:t>Uno</w:t>')}${run('<w:rPr><w:rStyle w:val="aside"/><w:i w:val="0"/></w:rPr><w:t>dos</w:t>')}`,
    ],
    ["/Uno/dos"],
  ],
  [
    "an equation, a reading aid and a tab",
    [
      `<m:oMath><m:r><m:t>x=</m:t></m:r><m:f><m:num><m:r><m:t>1</m:t></m:r></m:num><m:den><m:r><m:t>2</m:t></m:r></m:den></m:f></m:oMath>${run("<w:ptab/>")}${words("en ")}${run(`<w:ruby><w:rt>${words("Tokio")}</w:rt><w:rubyBase>${words("東京")}</w:rubyBase></w:ruby>`)}`,
    ],
    ["x=1/2\ten 東京 (Tokio)", "equations 1"],
  ],
  [
    "signs that XML has for itself",
    [words("Tom & Jerry; 1 < 2 &lt; 3 <![CDATA[& &amp;]]>"), '<w:hyperlink w:a="?b&c"/>'],
    ["Tom & Jerry; 1 < 2 < 3 & &amp;"],
  ],
  ["lines that end by signs of other programs", [words("Uno\u2028dos&#13;tres")], ["Uno|dos|tres"]],
  [
    "the dash of a style that is based on another",
    [`<w:pPr><w:pStyle w:val="speech"/></w:pPr>${words("No.")}`],
    ["—No.", "unrecognizedStyles 1"],
  ],
])("from Word: %s", async (_what, paragraphs, expected) => {
  const numbering =
    '<w:abstractNum w:abstractNumId="0"><w:lvl w:ilvl="0"><w:numFmt w:val="bullet"/><w:lvlText w:val="—"/></w:lvl></w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>';
  const styles =
    '<w:style w:styleId="aside"><w:rPr><w:i/></w:rPr></w:style><w:style w:styleId="secret"><w:rPr><w:vanish/></w:rPr></w:style><w:style w:styleId="speech"><w:basedOn w:val="dash"/></w:style><w:style w:styleId="dash"><w:pPr><w:numPr><w:numId w:val="1"/></w:numPr></w:pPr></w:style>';
  const file = wordFile(
    paragraphs.map((inside) => `<w:p>${inside}</w:p>`),
    numbering,
    styles,
  );
  expect(await read("a.docx", file)).toEqual(expected);
});

test("a damaged list of fonts keeps no text out", async () => {
  const file = unzipSync(wordFile([`<w:p>${sign("Calibri", "F097")}${words("Hola")}</w:p>`]));
  expect(await read("a.docx", zipSync({ ...file, "word/fontTable.xml": strToU8("<w:fonts") }))).toEqual(["—Hola"]);
});

test("a text is read in whatever encoding it was written", async () => {
  const text = "Canción";
  const bytesOf = (letters: string) => Uint8Array.from(letters, (letter) => letter.charCodeAt(0));
  const wide = bytesOf(text);
  const utf16 = (isBig: boolean, letters = wide) =>
    [0xfeff, ...letters].flatMap((code) => (isBig ? [code >> 8, code & 255] : [code & 255, code >> 8]));
  expect(await read("a.txt", `\ufeff${text}`)).toEqual([text]);
  expect(await read("a.txt", Uint8Array.from(utf16(true)))).toEqual([text]);
  expect(await read("a.md", Uint8Array.from(utf16(false)))).toEqual([text]);
  expect(await read("a.md", Uint8Array.from(utf16(false).slice(2)))).toEqual([text, "utf16Assumed 1"]);
  expect(await read("a.txt", Uint8Array.from(utf16(true).slice(2)))).toEqual([text, "utf16Assumed 1"]);
  const body = bytesOf(`<w:document><w:body><w:p><w:r><w:t>${text}</w:t></w:r></w:p></w:body></w:document>`);
  expect(await read("a.docx", zipSync({ "word/document.xml": Uint8Array.from(utf16(false, body)) }))).toEqual([text]);
  expect(await read("a.txt", wide)).toEqual([text, "encodingFallback 1"]);
  expect(await read("a.txt", bytesOf("\xd1El bar\x97n"))).toEqual(["—El barón", "macintoshAssumed 1"]);
  expect(await read("a.md", bytesOf("\xa8Espa\xa4a, Mar\xa1a?"))).toEqual(["¿España, María?", "dosAssumed 1"]);
  expect(await read("a.txt", bytesOf("\xc0s tr\xeas, o av\xf4"))).toEqual(["Às três, o avô", "encodingFallback 1"]);
  const damaged = bytesOf("\xc3\x89l, Espa\xc3\xb1a, \xd0\x9c, canci\xc3\xb3n, m\xa1s, a\xf1o, No\xebl");
  expect(await read("a.txt", damaged)).toEqual(["Él, España, М, canción, m\ufffds, año, Noël", "damagedLetters 3"]);
  const old = Uint8Array.of(0x97, 0x93, 0xbf, 0x51, 0x75, 0xe9, 0x3f, 0x94, 0x85, 0x20, 0x35, 0x80, 0x9f);
  expect(await read("a.txt", old)).toEqual(["—“¿Qué?”… 5€Ÿ", "encodingFallback 1"]);
});

test("a book is cut at its chapters when it has at least two, and nothing before the first is lost", async () => {
  const titles = async (text: string, splitByChapters = true) => {
    const { sections } = await parseManuscriptFile({ name: "a.md", bytes: strToU8(text) }, { splitByChapters });
    return sections.map(({ title, words }) => `${title} ${words}`);
  };
  expect(await titles("Antes de\n\n# Uno\n\n## Parte\n\n# Dos  *más*\n\nFin")).toEqual([
    "null 2",
    "Uno 2",
    "Dos  más 3",
  ]);
  expect(await titles("Antes de\n\n# Uno")).toEqual(["null 3"]);
  expect(await titles("# Uno\n\n# Dos", false)).toEqual(["null 2"]);
});

test("a file that holds something else than a text says what it is", async () => {
  const warnings = [{ code: "images", count: 1 }];
  await expect(read("a.md", "![El faro](faro.jpg)")).rejects.toMatchObject({ code: "empty", warnings });
});

test.each<[string, string, string | Uint8Array]>([
  ["unsupported", "vacio.doc", ""],
  ["empty", "a.txt", ""],
  ["empty", "a.txt", " \n\t\n"],
  ["too-large", "a.txt", new Uint8Array(50 * 1024 * 1024 + 1)],
  ["too-large", "a.txt", "Hola.\n".repeat(200_001)],
  ["corrupt", "a.docx", "\xd0\xcf\x11\xe0 con contraseña"],
  ["corrupt", "a.docx", zipSync({ "otra.xml": strToU8("cosa") })],
  ["corrupt", "a.docx", wordFile(["Uno <dos tres"])],
  ["too-large", "a.docx", zipSync({ "word/document.xml": new Uint8Array(65 * 1024 * 1024) })],
  ["corrupt", "a.rtf", "Hola"],
  ["corrupt", "a.md", "1. ".repeat(10_000)],
  ["corrupt", "a.rtf", `{\\rtf1 ${"{".repeat(100_000)}`],
])("what cannot be read is refused as %s: %s", async (code, name, text) => {
  await expect(read(name, text)).rejects.toMatchObject({ name: "ImportError", code });
});
