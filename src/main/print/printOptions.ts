import { isTextUpTo, type PrintOptions } from "@marlevo/core";

/** Whatever arrives becomes options that can be printed with. */
export function soundPrintOptions(given: { readonly [Key in keyof PrintOptions]: unknown }): Required<PrintOptions> {
  const { bleedMm, marks, blackText, grayscale, imagePpi, lang, title } = given;
  return {
    bleedMm: within(bleedMm, 0, 10, 0),
    marks: marks === true,
    blackText: blackText !== false,
    grayscale: grayscale === true,
    imagePpi: Number(imagePpi) <= 0 ? 0 : within(imagePpi, 72, 1200, 300),
    lang: isTextUpTo(200, lang) && /^[a-z]{2,3}(-[a-z\d]{2,8})*$/i.test(lang) ? lang : "es-ES",
    title: (isTextUpTo(200, title) && title) || "Libro",
  };
}

export function within(value: unknown, least: number, most: number, otherwise: number): number {
  return Number.isFinite(value) ? Math.min(Math.max(value as number, least), most) : otherwise;
}
