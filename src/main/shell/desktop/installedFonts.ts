import { readFile } from "node:fs/promises";
import type { InstalledFont } from "../shell";
import { runProgram } from "./runProgram";

/** Only OpenType files: with those of other kinds the engine gets by alone. */
export async function findInstalledFonts(family: string): Promise<readonly InstalledFont[]> {
  const name = family.replace(/[\\:,-]/g, "\\$&");
  const query = ["--format", "%{weight}|%{slant}|%{width}|%{file}\n", `:family=${name}`];
  const { output } = await runProgram("fc-list", query, { aptPackage: "fontconfig" });
  return Promise.all(cutsIn(output).map(async ({ path, ...cut }) => ({ ...cut, bytes: await readFile(path) })));
}

/** None when the engine might choose otherwise: from files of two kinds, or for want of a regular or bold one. */
export function cutsIn(list: string) {
  const fonts = list.split("\n").flatMap((line) => {
    const [, weight, slant, width, path = ""] = /^(\d+)\|(\d+)\|(\d+)\|(.*)$/.exec(line) ?? [];
    return width === "100" && !TYPE_1.test(path) ? { path, weight: Number(weight), italic: slant !== "0" } : [];
  });
  const has = (weight: number) => fonts.some((font) => font.weight === weight && !font.italic);
  const isClear = has(REGULAR) && (has(BOLD) || fonts.every(({ weight }) => weight <= REGULAR));
  if (!isClear || !fonts.every(({ path }) => /\.otf$/i.test(path))) return [];
  return fonts
    .filter(({ weight }) => weight === REGULAR || weight === BOLD)
    .map((font) => ({ ...font, weight: font.weight === BOLD ? 700 : 400 }));
}

/** As the system counts them. */
const [REGULAR, BOLD] = [80, 200];
/** Old files, which the engine passes over. */
const TYPE_1 = /\.(?:t1|pf[ab])(?:\.gz)?$/i;
