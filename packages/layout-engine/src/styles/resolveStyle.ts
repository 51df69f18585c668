import type { CharacterStyle, ParagraphStyle } from "@marlevo/core";

/** A paragraph style with everything it inherits, or null for one that is gone. */
export function resolveStyle(styles: readonly ParagraphStyle[], id: string): ParagraphStyle | null {
  const style = withInherited(styles, id);
  return style && { ...style, basedOn: null };
}

export function resolveCharacterStyle(styles: readonly CharacterStyle[], id: string): CharacterStyle | null {
  return withInherited(styles, id);
}

/** Stored styles may be based on each other in a circle. */
const MAX_CHAIN = 20;

function withInherited<Style extends ParagraphStyle | CharacterStyle>(
  styles: readonly Style[],
  id: string,
): Style | null {
  const find = (wanted: string | null | undefined) => styles.find((style) => style.id === wanted);
  let resolved = find(id);
  for (let base = find(resolved?.basedOn), length = 2; base && length <= MAX_CHAIN; length++) {
    resolved = { ...base, ...resolved } as Style;
    base = find(base.basedOn);
  }
  return resolved ?? null;
}
