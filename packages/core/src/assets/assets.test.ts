/*
 * Checks what may enter a project as an image or a font, and what it is called there. The files
 * are built in memory from strings in which each character stands for one byte, so a test can show
 * a signature or a whole small font as text. Images go through type detection and then the full
 * check, whose refusals are told apart by words of their messages. Fonts are described from a file
 * name alone or from tables that the helper at the end puts together.
 */
import { expect, test } from "vitest";
import { cleanAssetName } from "./assetName";
import { detectFontType, detectImageType } from "./assetType";
import { checkImage, MAX_IMAGE_BYTES } from "./checkImage";
import { readFontInfo } from "./fontInfo";
import { fontDisplayName, fontInfoFromFilename } from "./fontName";

/**
 * Characters must have codes below 256; a higher one would be cut to its lowest byte.
 */
const bytes = (text: string) => Uint8Array.from(text, (character) => character.charCodeAt(0));

// Without an extension in the second column, neither the image nor the font detector may recognise
// the start of the file.
test.each([
  ["\x89PNG\r\n\x1a\n", "png"],
  ["\xff\xd8\xff\xe0", "jpg"],
  ["GIF89a", "gif"],
  ["GIF88a", undefined],
  ["RIFF\0\0\0\0WEBPVP8 ", "webp"],
  ["RIFF\0\0\0\0WAVEfmt ", undefined],
  ["\xef\xbb\xbf <?xml version='1.0'?>\n<!-- a --><!-- b -->\n<!DOCTYPE svg>\n<SVG xmlns=''>", "svg"],
  ["<!-- <svg> --><html>", undefined],
  ["OTTO", "otf"],
  ["ttcf", undefined],
])("%j is %s", (start, ext) => {
  expect((detectImageType(bytes(start)) ?? detectFontType(bytes(start)))?.ext).toBe(ext);
});

test("no file takes long to judge", () => {
  const started = process.cpuUsage(); // a busy computer takes longer, and no more work
  // 580 comments of 7 characters and the final tag make 4,066 bytes, just within the 4,096 that
  // the SVG check looks at, so the pattern has to work through all of them.
  expect(detectImageType(bytes(`${"<!---->".repeat(580)}<html>`))).toBeNull();
  expect(checkImage("mapa.svg", bytes(`<svg>url(${" ".repeat(100_000)}</svg>`)).ext).toBe("svg");
  // cpuUsage counts in microseconds, so dividing by 1000 gives milliseconds.
  expect(process.cpuUsage(started).user / 1000).toBeLessThan(500);
});

test.each(['<image href="mapa.png"/><use href="#torre"/>', '<path d="M0 0" style="fill: url(#tinta)"/>'])(
  "an SVG that keeps to itself gets in: %s",
  (inside) => {
    // References to a part of the same drawing, or to a plain file name, match none of the
    // forbidden patterns.
    expect(checkImage("mapa.svg", bytes(`<svg>${inside}</svg>`)).ext).toBe("svg");
  },
);

test.each([
  "<script>",
  "<\x1b(Bscript>",
  '<ñ:script xmlns:ñ="http://www.w3.org/2000/svg">',
  '<g onload="robar()">',
  "<foreignObject>",
  '<set attributeName="href">',
  "<animateTransform>",
  "&#x6a;",
  "<![CDATA[",
  '<image href=" https://ejemplo.es/a.png">',
  "<x:use a='>' xlink:href='data:image/svg+xml,'>",
  "<path style='fill:url( //ejemplo.es/a)'>",
  "<style>@import 'a.css'</style>",
])("an SVG that could run code or call home stays out: %s", (inside) => {
  // The svg element around each sample makes the file pass as an SVG first, so the refusal comes
  // from its content and not from its type.
  expect(() => checkImage("mapa.svg", bytes(`<svg>${inside}</svg>`))).toThrow("por seguridad");
});

test("a small file that unfolds into a huge picture stays out", () => {
  // The header claims 32,767 pixels each way (0x7fff), over a thousand million in a file of a few
  // dozen bytes.
  const png = bytes(`\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x7f\xff\0\0\x7f\xff${"\0".repeat(9)}`);
  // The frame header claims 65,535 pixels each way. What is passed as `between` comes before that
  // header's marker, so the search for it has to cope with a stray byte and an extra 0xff.
  const jpg = (between: string) =>
    bytes(`\xff\xd8\xff\xe0\0\x04ab${between}\xff\xc0\0\x11\x08\xff\xff\xff\xff${"\0".repeat(20)}`);
  // Each layer uses the one below it ten times: nine layers unfold into 10^9 copies of the
  // innermost group, three into only 1,000.
  const layer = (i: number) => `<g id="a${i}">${`<use href="#a${i - 1}"/>`.repeat(10)}</g>`;
  const layers = (count: number) =>
    `<svg><g id="a0"/>${Array.from({ length: count }, (_, i) => layer(i + 1)).join("")}</svg>`;
  for (const image of [png, jpg(""), jpg("a\xff"), bytes(layers(9))])
    expect(() => checkImage("mapa", image)).toThrow("llenaría la memoria");
  expect(checkImage("mapa", bytes(layers(3))).ext).toBe("svg");
});

test("size is judged before type, and exactly 20 MiB get in", () => {
  const image = new Uint8Array(MAX_IMAGE_BYTES);
  // Exactly at the limit the size passes, and the zeros are then refused for having no known
  // signature.
  expect(() => checkImage("mapa.png", image)).toThrow("no es un archivo que se pueda usar");
  image.set(bytes("\x89PNG\r\n\x1a\n"));
  expect(checkImage("mapa.png", image).ext).toBe("png");
  // These bytes have no known type either, so the message about size shows which check comes
  // first.
  expect(() => checkImage("mapa.png", new Uint8Array(MAX_IMAGE_BYTES + 1))).toThrow("el máximo es 20 MB");
});

// In «Crimson-It» the ending stays with the family, as it is not among the style words.
// «Black-Italic» consists of style words only, and the first is kept as the family.
test.each([
  ["Lora-BoldItalic.ttf", "Lora", "Bold Italic", 700, true],
  ["C:\\Fuentes\\Inter_SemiBold.WOFF2", "Inter", "SemiBold", 600, false],
  ["Crimson-It.otf", "Crimson It", "", 400, false],
  ["NotoSerif-Regular.ttf", "Noto Serif", "", 400, false],
  ["Black-Italic.ttf", "Black", "Italic", 400, true],
  [".ttf", "Tipografía", "", 400, false],
])("%s is %s %s", (fileName, family, style, weight, italic) => {
  expect(fontInfoFromFilename(fileName)).toEqual({ family, style, weight, italic });
});

test("a font is known by its own tables, the Windows names in English first", () => {
  // The four names compete by rank: English on platform 3 wins over Romanian there, and both win
  // over platform 1, although «Vieja» comes first.
  const font = fontWith({
    weightClass: 350,
    names: [
      ["Vieja", 1, 0, 1],
      ["Lora", 3, 1033, 1],
      ["Loră", 3, 1048, 1],
      ["Light Italic", 3, 1033, 2],
    ],
  });
  const info = readFontInfo(font, "x-Bold.ttf");
  // The style's «Light» would give 300, but the 350 of the weight table replaces it. The file
  // name, with its «Bold», is not used at all.
  expect(info).toEqual({ family: "Lora", style: "Light Italic", weight: 350, italic: true });
  expect(fontDisplayName(info)).toBe("Lora Light Italic");
});

test("a font cut anywhere is still described", () => {
  const font = fontWith({
    weightClass: 50,
    names: [
      ["Lora", 3, 1033, 1],
      ["Bold", 3, 1033, 2],
    ],
  });
  // A weight of 50 lies outside 100 to 1000, so the 700 read from the word «Bold» stands.
  expect(readFontInfo(font, "").weight).toBe(700);
  // For each shorter length the family comes either whole from the tables or from the file name,
  // never as half a word.
  for (let length = 0; length < font.length; length++) {
    expect(["Lora", "Otra"]).toContain(readFontInfo(font.slice(0, length), "Otra.ttf").family);
  }
});

test.each([
  ["C:\\mapas\\La  costa.PNG", "La costa"],
  [".jpeg", ""],
  ["retrato.final.webp", "retrato.final"],
])("the image %s is shown as «%s»", (fileName, name) => expect(cleanAssetName(fileName)).toBe(name));

type Name = readonly [text: string, platform: number, language: number, id: number];

/** The least that a TrueType file needs to tell its names and its weight. */
function fontWith({ names, weightClass }: { names: readonly Name[]; weightClass: number }): Uint8Array {
  const uint16 = (value: number) => String.fromCharCode(value >> 8, value & 255);
  // The unsigned shift keeps the upper half positive for values from 2^31 on.
  const uint32 = (value: number) => uint16(value >>> 16) + uint16(value & 0xffff);
  // Platform 1 takes one byte per character, the others two, with the high byte first.
  const encode = ([text, platform]: Name) =>
    platform === 1 ? text : Array.from(text, (character) => uint16(character.charCodeAt(0))).join("");
  let strings = "";
  let records = "";
  for (const name of names) {
    const [, platform, language, id] = name;
    // Each record is six numbers, 12 bytes. The last is where the text starts among the strings,
    // so it has to be taken before this name is appended.
    records += [platform, 1, language, id, encode(name).length, strings.length].map(uint16).join("");
    strings += encode(name);
  }
  // The third number says where the strings begin: 6 bytes of header plus the records, so 54 for
  // four names.
  const nameTable = uint16(0) + uint16(names.length) + uint16(6 + records.length) + records + strings;
  // The weight sits at byte 4. Padding to 64 bytes gives the least length at which the reader
  // accepts this table.
  const os2 = (uint16(4) + uint16(0) + uint16(weightClass)).padEnd(64, "\0");
  const entry = (tag: string, offset: number, length: number) => tag + uint32(0) + uint32(offset) + uint32(length);
  // 12 bytes of file header and two directory entries of 16 put the first table at byte 44, and
  // the name table follows at 108.
  const start = 12 + 2 * 16;
  const directory = entry("OS/2", start, os2.length) + entry("name", start + os2.length, nameTable.length);
  return bytes(`\0\x01\0\0${uint16(2)}\0\0\0\0\0\0${directory}${os2}${nameTable}`);
}
