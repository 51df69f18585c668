import type { CharacterStyle, LayoutBundle, LayoutFrame, ParagraphStyle, SemanticStyleMap } from "@marlevo/core";
import { mapFrames } from "../frames/allFrames";
import { livingStyle } from "./livingStyle";

/** Whatever used the style takes the one it was based on, or another. The last style stays. */
export function deleteParagraphStyle(bundle: LayoutBundle, id: string): LayoutBundle {
  const { paragraphStyles, semanticMap } = bundle.styles;
  const deleted = paragraphStyles.find((style) => style.id === id);
  const rest = paragraphStyles.filter((style) => style.id !== id);
  const heir = livingStyle(rest, deleted?.basedOn);
  if (!deleted || !heir) return bundle;
  const restyled = (frame: LayoutFrame) =>
    frame.paragraphStyleId === id ? { ...frame, paragraphStyleId: heir.id } : frame;
  const entries = Object.entries(semanticMap).map(([type, styleId]) => [type, styleId === id ? heir.id : styleId]);
  return {
    ...mapFrames(bundle, restyled),
    styles: {
      ...bundle.styles,
      paragraphStyles: rest.map((style) => withoutBase(style, deleted)),
      semanticMap: Object.fromEntries(entries) as SemanticStyleMap,
    },
  };
}

export function deleteCharacterStyle(bundle: LayoutBundle, id: string): LayoutBundle {
  const { characterStyles } = bundle.styles;
  const deleted = characterStyles.find((style) => style.id === id);
  if (!deleted) return bundle;
  const rest = characterStyles.filter((style) => style !== deleted).map((style) => withoutBase(style, deleted));
  return { ...bundle, styles: { ...bundle.styles, characterStyles: rest } };
}

/** What was based on the last of a chain keeps the look it had from there, or the book would lose its font. */
function withoutBase<Style extends ParagraphStyle | CharacterStyle>(style: Style, deleted: Style): Style {
  if (style.basedOn !== deleted.id) return style;
  return { ...(deleted.basedOn ? null : deleted), ...style, basedOn: deleted.basedOn };
}
