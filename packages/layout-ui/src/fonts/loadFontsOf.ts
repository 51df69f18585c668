import type { LayoutStyles } from "@marlevo/core";
import { fontFamilyCss } from "@marlevo/layout-engine";
import { loadBundledFont } from "./bundledFonts";
import { familiesOf } from "./familiesOf";

/** Loads every face that a book may use. Lines measured before a face is there would break elsewhere once it is. */
export async function loadFontsOf(styles: LayoutStyles): Promise<void> {
  const families = familiesOf(styles);
  await Promise.all(families.map((family) => loadBundledFont(family, "full")));
  const faces = families.flatMap((family) => FACES.map((face) => `${face} 12pt ${fontFamilyCss(family)}`));
  // A face that can't be loaded is drawn in the next family of its list, and so it is measured.
  await Promise.allSettled(faces.map((face) => document.fonts.load(face, LETTERS)));
  await document.fonts.ready;
}

/** One from each file that a face may be divided into: a novel also has people called Dvořák, Ягода or Ἰλιάς. */
const LETTERS = "Añ—řạжѣλἀא→∞";
const FACES = ["", "italic", "700", "italic 700"];
