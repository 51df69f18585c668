import { ASSET_MARK, type LoadedImage } from "@marlevo/core";
import type { Shell } from "../../shell/shell";

export type FindFonts = Shell["findFonts"];

/** Hands a document the fonts of this computer as if they were files of the project, so that they can be made printable too. */
export async function installedFaces(families: readonly string[], find: FindFonts) {
  const files = new Map<string, LoadedImage>();
  const rules: string[] = [];
  for (const family of families) {
    const fonts = await find(family).catch(() => []); // then the engine finds it by itself
    for (const { bytes, weight, italic } of fonts) {
      const id = `instalada-${files.size}`;
      files.set(id, { mime: "font/otf", bytes });
      const name = family.replace(/["\\\n]/g, "");
      const style = italic ? "italic" : "normal";
      rules.push(
        `@font-face { font-family: "${name}"; font-weight: ${weight}; font-style: ${style}; src: url("${ASSET_MARK}${id}") }`,
      );
    }
  }
  return { files, css: rules.join("\n") };
}
