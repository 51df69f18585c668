import { expect, test } from "vitest";
import { docFrom } from "../scene/docFrom";
import { contentPlainText } from "../scene/nodeText";
import { inferLoreKind } from "./inferLoreKind";
import { structureFicha } from "./structureFicha";

test.each([
  ["Personajes/Casa Ruiz/Ana.docx", "faction"],
  ["Personajes/Ana.docx", "character"],
  ["Varios/Mapa del reino.docx", "place"],
  ["Armaduras/Yelmo.md", "object"],
  ["Personaje Ana.docx", "character"],
  ["Ana.docx", "religion"],
])("%s is a sheet about a %s", (path, kind) => {
  expect(inferLoreKind(path, "Mitos")).toBe(kind);
  expect(inferLoreKind("Varios/Ana.docx", "Cosas")).toBeNull();
});

test("labels and headings of an author's sheet become fields, and the rest stays where it was", () => {
  const sheet = docFrom(
    "# Ana Torres",
    "Farera.",
    "1. Nombre:",
    "Ana Torres Gil",
    "• EDAD: 34",
    "Nota: llamar a Luis",
    "Miedos —",
    "## Infancia",
    "En el puerto.",
    `Historia ${"larga ".repeat(8)}: no`,
  );
  expect(contentPlainText(structureFicha(sheet, "character")).split("\n")).toEqual([
    "Ana Torres",
    "Farera.",
    "Nombre completo",
    "Ana Torres Gil",
    "Edad y fecha de nacimiento",
    "34",
    "Nota: llamar a Luis",
    "Miedos",
    "Infancia",
    "En el puerto.",
    `Historia ${"larga ".repeat(8)}: no`,
  ]);
  const plain = docFrom("# Ana", "Farera: sí");
  expect(structureFicha(plain, "character")).toBe(plain);
});

test("a title of two lines keeps its words apart", () => {
  const [first, second] = ["Infancia", "en Lugo"].map((text) => ({ type: "text", text }));
  const title = { type: "subtitle", content: [first, { type: "hardBreak" }, second] };
  expect(contentPlainText(structureFicha({ type: "doc", content: [title] } as never, "character"))).toBe(
    "Infancia en Lugo",
  );
});

test("the text behind a label keeps its formatting, and one that begins with a line break is no label", () => {
  const text = (text: string, type?: string) => ({ type: "text", text, ...(type && { marks: [{ type }] }) });
  const doc = (...content: readonly object[]) => ({ type: "doc", content: [{ type: "paragraph", content }] }) as const;
  const labelled = structureFicha(
    doc(text("Ed", "bold"), text("ad:", "bold"), text(" 34 "), text("años", "italic")) as never,
    "character",
  );
  expect(labelled.content[1]?.content).toEqual([text("34 "), text("años", "italic")]);
  const broken = doc({ type: "hardBreak" }, text("Edad: 34")) as never;
  expect(structureFicha(broken, "character")).toBe(broken);
});
