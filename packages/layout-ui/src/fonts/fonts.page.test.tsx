import loraUrl from "@fontsource/lora/files/lora-latin-400-normal.woff2?url";
import { type AssetRecord, markDeleted } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { createLayoutBundle, prepareBlocks } from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { BUNDLED_FONTS, findBundledFont, loadBundledFont } from "./bundledFonts";
import { fontsWithoutBold } from "./fontsWithoutBold";
import { loadFontsOf } from "./loadFontsOf";
import { type FontFiles, type ProjectFontSupport, useProjectFonts } from "./useProjectFonts";

/** Each once, in however many files it comes. */
const facesOf = (family: string) => {
  const faces = [...document.fonts].filter((face) => face.family.replaceAll('"', "") === family);
  return [...new Set(faces.map((face) => face.weight + face.style))];
};

test("a shipped family is loaded once, face by face as it is needed", async () => {
  expect(findBundledFont(" 'eb garamond' ")?.family).toBe("EB Garamond");
  expect(findBundledFont("Cardo, serif")).toBeUndefined();
  const both = [loadBundledFont("Cardo", "preview"), loadBundledFont("cardo", "preview")];
  expect(await Promise.all(both)).toEqual([true, true]);
  expect(facesOf("Cardo")).toEqual(["400normal"]);
  expect(await loadBundledFont("Cardo", "preview")).toBe(false);
  expect(await loadBundledFont("Cardo", "full")).toBe(true);
  expect(facesOf("Cardo").sort()).toEqual(["400italic", "400normal", "700normal"]);
  expect(await loadBundledFont("Cardo", "full")).toBe(false);
  expect(await loadBundledFont("Minion Pro", "full")).toBe(false);
});

test("every shipped family has its regular face", async () => {
  await Promise.all(BUNDLED_FONTS.map(({ family }) => loadBundledFont(family, "preview")));
  expect(BUNDLED_FONTS.filter(({ family }) => !facesOf(family).includes("400normal"))).toEqual([]);
});

test.each(["", "italic", "700", "italic 700"])(
  "a new book is measured in its own letters, also the names of far countries, and with long dashes (%s)",
  async (face) => {
    await loadFontsOf(createLayoutBundle({ id: "libro" }).styles);
    const context = document.createElement("canvas").getContext("2d") as CanvasRenderingContext2D;
    const widthOf = (text: string, other = "serif") => {
      context.font = `${face} 100px Newsreader, ${other}`;
      return context.measureText(text).width;
    };
    const names = "Dvořák, Łukasz, Nāgārjuna";
    expect(widthOf(names, "monospace")).toBe(widthOf(names));
    expect(widthOf("—")).toBeGreaterThan(90);
  },
);

test("a font without bold letters is named where its text is bold all the same", async () => {
  const style = (id: string, fontFamily: string, more = {}) => ({ id, name: id, fontFamily, ...more });
  const styles = {
    paragraphStyles: [
      style("titulo", "Anton, serif", { bold: true }),
      style("texto", "Nadie la tiene, Metamorphous"),
      style("apertura", "Lora", { bold: true, dropCapLines: 3, dropCapBold: true, dropCapFamily: "Abril Fatface" }),
      style("nota", "Bebas Neue"),
    ],
    characterStyles: [],
    semanticMap: { paragraph: "texto" },
  };
  const shout = { id: "a", type: "paragraph", text: [{ text: "¡Tierra!", bold: true }] } as const;
  await loadFontsOf(styles);
  const fonts = fontsWithoutBold(
    styles,
    prepareBlocks({ schemaVersion: 1, storyId: "manuscrito", blocks: [shout] }, styles),
  );
  expect(fonts).toEqual(["Anton", "Abril Fatface", "Metamorphous"]);
});

function FontScreen({ files, onSupport }: { files: FontFiles; onSupport: (fonts: ProjectFontSupport) => void }) {
  onSupport(useProjectFonts(files));
  return null;
}

test("the project's fonts come and go with their files, and a damaged file is left out", async () => {
  const bytes = new Uint8Array(await (await fetch(loraUrl)).arrayBuffer());
  const font = (id: string): AssetRecord =>
    ({
      id,
      name: id,
      mime: "font/woff2",
      deletedAt: null,
      font: { family: `Letra ${id}`, weight: 400, italic: false },
    }) as AssetRecord;
  let support: ProjectFontSupport | undefined;
  const files: Omit<FontFiles, "assets"> = {
    load: async (id) => ({ bytes: id === "rota" ? new Uint8Array(9) : bytes }),
    add: async () => {},
    remove: async () => {},
  };
  const screenWith = (assets: readonly AssetRecord[]) => (
    <FontScreen files={{ ...files, assets }} onSupport={(fonts) => (support = fonts)} />
  );
  const both = [font("buena"), font("rota")];
  const root = show(screenWith(both));
  await expect.poll(() => support?.version).toBe(1);
  expect([...facesOf("Letra buena"), ...facesOf("Letra rota")]).toEqual(["400normal"]);
  root.render(screenWith(both.map((asset) => markDeleted(asset))));
  await expect.poll(() => support?.version).toBe(2);
  expect(support?.fonts).toEqual([]);
  expect(facesOf("Letra buena")).toEqual([]);
});
