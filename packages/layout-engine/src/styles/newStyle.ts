import { type CharacterStyle, type LayoutBundle, type LayoutStyles, newId, type ParagraphStyle } from "@marlevo/core";
import { saveParagraphStyle, uniqueName } from "./saveStyle";
import { STYLE_IDS } from "./styleIds";

/** A style for the author to fill in. It joins the book when it is saved. */
export function blankParagraphStyle({ paragraphStyles }: LayoutStyles): ParagraphStyle {
  const basedOn = paragraphStyles.find(({ id }) => id === STYLE_IDS.body)?.id;
  return {
    id: newStyleId("estilo"),
    name: uniqueName(paragraphStyles, "Estilo de párrafo"),
    ...(basedOn && { basedOn }),
  };
}

export function blankCharacterStyle({ characterStyles }: LayoutStyles): CharacterStyle {
  return { id: newStyleId("carac"), name: uniqueName(characterStyles, "Estilo de carácter") };
}

/** The book with a copy of the style, or null for a style that is gone. */
export function duplicateParagraphStyle(
  bundle: LayoutBundle,
  id: string,
): { readonly bundle: LayoutBundle; readonly id: string } | null {
  const source = bundle.styles.paragraphStyles.find((style) => style.id === id);
  if (!source) return null;
  const copy = { ...source, id: newStyleId("estilo"), name: `${source.name} copia` };
  return { bundle: saveParagraphStyle(bundle, copy), id: copy.id };
}

function newStyleId(kind: "estilo" | "carac"): string {
  return `${kind}-${newId().slice(-10).toLowerCase()}`;
}
