/*
 * Takes a folder of mixed old files through import, a repeated import, editing and compilation
 * into a Word file and an ebook. The files are written to disk first, and the finished books are
 * unzipped and reduced to plain lines, so both ends are checked outside the app. The steps build
 * on each other: the sentence added after the second import must turn up in both books.
 */
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { Document, Packer, Paragraph, TextRun } from "docx";
import { strFromU8, unzipSync } from "fflate";
import { expect } from "vitest";
import { story } from "./story";

/** What an author who changes programs may have: years of files of every kind, some of them beyond reading. */
async function writeOldFiles(folder: string): Promise<void> {
  // The recursive option creates "Mis textos" and its subfolder in one call.
  mkdirSync(join(folder, "Segunda parte"), { recursive: true });
  const word = new Document({
    numbering: {
      config: [{ reference: "lista", levels: [{ level: 0, format: "bullet", text: "-" }] }],
    },
    sections: [
      {
        children: [
          new Paragraph({ text: "La llegada", heading: "Heading1" }),
          new Paragraph({ text: "¿Vienes?", numbering: { reference: "lista", level: 0 } }),
          new Paragraph({ children: [new TextRun("—No "), new TextRun({ text: "nunca", italics: true })] }),
        ],
      },
    ],
  });
  writeFileSync(join(folder, "El faro.docx"), await Packer.toBuffer(word));
  // Written in Latin-1, where "¿" and "é" are single bytes that are not valid UTF-8, so the
  // importer has to cope with the older encoding.
  writeFileSync(join(folder, "Diálogo.txt"), "- ¿Quién anda ahí?\n- Nadie -dijo Inés-. El mar.\n", "latin1");
  // Two top headings in one file: this is why four imported files give five scenes.
  writeFileSync(join(folder, "Segunda parte", "Niebla.md"), "# Alba\n\nUno.\n\n# Noche\n\n- Dos.\n");
  writeFileSync(join(folder, "Segunda parte", "Carta.rtf"), "{\\rtf1\\ansi Querida In\\'e9s:\\par\\emdash Vuelve.}");
  writeFileSync(join(folder, "Con contraseña.docx"), Buffer.from("d0cf11e0a1b11ae1", "hex"));
  // Six files are written but five are offered for import, as the picture is not counted.
  writeFileSync(join(folder, "mapa.jpg"), "");
}

/** Its paragraphs. */
function readWordFile(path: string): readonly string[] {
  // If the archive has no such entry, the empty array leads to an empty list, and the comparison
  // fails instead of the reading.
  const text = strFromU8(unzipSync(readFileSync(path))["word/document.xml"] ?? new Uint8Array());
  // Splits at the paragraph ends and strips the tags; an empty paragraph becomes an empty array,
  // which flatMap drops.
  return text.split("</w:p>").flatMap((paragraph) => paragraph.replace(/<.*?>/g, "") || []);
}

/** The lines of its chapters. */
function readEbook(path: string): readonly string[] {
  const pages = Object.entries(unzipSync(readFileSync(path))).filter(([name]) => name.includes("/cap-"));
  // Works line by line: a heading or paragraph counts only if its tag opens the line, and its text
  // must stand on that same line.
  return pages.flatMap(([, page]) =>
    [...strFromU8(page).matchAll(/^<(?:h1|p).*$/gm)].map(([line]) => line.replace(/<.*?>/g, "")),
  );
}

story("years of files come in from a folder, with their dialogues, and leave it as a book", async ({ author }) => {
  const folder = join(author.folder, "Mis textos");
  await writeOldFiles(folder);
  await author.createsProject("El faro");
  author.willChoose(folder);
  await author.clicks("Importar mis archivos…");
  await author.sees("5 archivos para importar en 1 carpeta");
  await author.page.getByText("Reconocer los estilos del archivo").click();
  await author.clicks("Importar 5 archivos");

  await author.sees("4 archivos importados · 5 escenas");
  await author.sees("No se pudo leer el .docx (dañado, protegido o no es de Word).");
  await author.clicks("Cerrar");
  expect(await author.readsOutline()).toEqual(["·Mis textos", "··Diálogo", "··El faro", "··Segunda parte"]);
  await author.opensScene("Diálogo");
  // The opening hyphens have become dialogue dashes, while the hyphens inside the line stay as
  // they were typed.
  expect(await author.readsScene()).toEqual(["—¿Quién anda ahí?", "—Nadie -dijo Inés-. El mar."]);
  await author.opensScene("El faro");
  // The Word list item gains a dash too, and the split runs of the last paragraph come back as one
  // line.
  expect(await author.readsScene()).toEqual(["La llegada", "—¿Vienes?", "—No nunca"]);

  // The same folder again: the four readable files must be recognised and not doubled.
  author.willChoose(folder);
  await author.clicks("Importar carpeta…");
  await author.clicks("Importar 5 archivos");
  await author.sees("4 ya estaban importados y no cambiaron");
  await author.clicks("Cerrar");

  await author.opensScene("Diálogo");
  await author.presses("Control+End");
  await author.types(" Y nadie más.");
  await author.clicks("Compilar"); // at once, before the pause that saves
  // The button that opened the dialog is also called "Compilar", so the second click is looked up
  // inside the dialog.
  const book = author.page.getByRole("dialog");
  await book.getByLabel("Autor o autora").fill("Inés Arrieta");
  const deliveries = join(author.folder, "Entregas");
  mkdirSync(deliveries);
  author.willChoose(deliveries);
  await book.getByRole("button", { name: "Compilar" }).click();
  await author.sees("EPUB: ");
  const chapters = [
    "Diálogo",
    "—¿Quién anda ahí?",
    "—Nadie -dijo Inés-. El mar. Y nadie más.",
    "La llegada",
    "—¿Vienes?",
  ];
  // Seven lines are the title, the author and the five chapter lines. The ebook is compared with
  // those five only, because readEbook takes just the chapter pages.
  expect(readWordFile(join(deliveries, "Mis textos.docx")).slice(0, 7)).toEqual([
    "Mis textos",
    "Inés Arrieta",
    ...chapters,
  ]);
  expect(readEbook(join(deliveries, "Mis textos.epub")).slice(0, 5)).toEqual(chapters);
  await author.clicks("Cerrar");
  await author.closesAndReopensTheApp();
  await author.sees("Mis textos");
});
