import type { LoreKind } from "../lore/bibleTemplates";
import { foldText } from "../text/foldText";
import { baseName } from "./importFormat";

/**
 * Tells from names what a lore sheet is about: from its folders, the nearest first, then from its own name and last from that of
 * the folder the author chose. What lies above that folder says nothing about it.
 */
export function inferLoreKind(relativePath: string, rootName: string): LoreKind | null {
  const folders = relativePath.split("/");
  const name = folders.pop() ?? "";
  for (const each of [...folders.reverse(), baseName(name), rootName]) {
    const folded = foldText(each);
    const found = KIND_WORDS.find(([, words]) => words.some((word) => folded.includes(word)));
    if (found) return found[0];
  }
  return null;
}

/** In the order in which they are tried. */
const KIND_WORDS: readonly (readonly [LoreKind, readonly string[]])[] = [
  ["character", ["personaje", "protagonista", "antagonista", "npc"]],
  ["place", ["lugar", "ciudad", "reino", "region", "pueblo de", "mapa", "geografia", "territorio"]],
  ["creature", ["criatura", "bestia", "monstruo", "bestiario", "animal"]],
  ["faction", ["faccion", "orden", "gremio", "organizacion", "casa", "clan", "ejercito"]],
  ["object", ["objeto", "artefacto", "arma", "reliquia", "item"]],
  ["magic", ["magia", "sistema de", "hechizo", "poder"]],
  ["language", ["idioma", "lengua", "dialecto"]],
  ["religion", ["religion", "mito", "dios", "culto", "leyenda"]],
  ["event", ["evento", "suceso", "batalla", "guerra", "cronologia", "historia de"]],
];
