import type { CharacterStyle, LayoutBundle, ParagraphStyle } from "@marlevo/core";
import { cleanCharacterStyle, cleanParagraphStyle } from "./cleanStyle";

/** Adds a style, or replaces the one with its id. */
export function saveParagraphStyle(bundle: LayoutBundle, style: ParagraphStyle): LayoutBundle {
  const paragraphStyles = withStyle(bundle.styles.paragraphStyles, cleanParagraphStyle(style));
  return { ...bundle, styles: { ...bundle.styles, paragraphStyles } };
}

export function saveCharacterStyle(bundle: LayoutBundle, style: CharacterStyle): LayoutBundle {
  const characterStyles = withStyle(bundle.styles.characterStyles, cleanCharacterStyle(style));
  return { ...bundle, styles: { ...bundle.styles, characterStyles } };
}

type Style = ParagraphStyle | CharacterStyle;

function withStyle<T extends Style>(styles: readonly T[], style: T): readonly T[] {
  const index = styles.findIndex(({ id }) => id === style.id);
  const others = styles.filter(({ id }) => id !== style.id);
  const basedOn = canBeBasedOn(styles, style) ? style.basedOn : undefined;
  const saved = { ...style, name: uniqueName(others, style.name), basedOn };
  return index < 0 ? [...styles, saved] : styles.with(index, saved);
}

/** Names that differ only in their case would look like one style. */
export function uniqueName(styles: readonly Style[], wanted: string): string {
  const taken = new Set(styles.map(({ name }) => name.trim().toLowerCase()));
  let name = wanted;
  for (let number = 2; taken.has(name.toLowerCase()); number++) name = `${wanted} ${number}`;
  return name;
}

/** Not on a style that is gone, nor on itself or one that is based on it. */
function canBeBasedOn(styles: readonly Style[], { id, basedOn }: Style): boolean {
  const met = new Set<string>();
  let base = basedOn;
  while (base && base !== id && !met.has(base)) {
    met.add(base);
    base = styles.find((style) => style.id === base)?.basedOn;
  }
  return base !== id && styles.some((style) => style.id === basedOn);
}
