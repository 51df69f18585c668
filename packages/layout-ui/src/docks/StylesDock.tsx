import type { LayoutBundle } from "@marlevo/core";
import {
  deleteCharacterStyle,
  deleteParagraphStyle,
  duplicateParagraphStyle,
  paragraphStyleUse,
  setSemanticStyle,
} from "@marlevo/layout-engine";
import { useMemo } from "react";
import { installedFonts } from "../fonts/missingFonts";
import type { ProjectFontSupport } from "../fonts/useProjectFonts";
import { fontChoices } from "../panels/fontChoices";
import { StyleDialog } from "../panels/StyleDialog";
import { StylesPanel, type StylesPanelProps } from "../panels/StylesPanel";
import { useLabels } from "../workspace/labels";
import type { Styles } from "./useStyles";

interface StylesDockProps extends Pick<StylesPanelProps, "writing"> {
  /** As stored. */
  readonly bundle: LayoutBundle;
  readonly styles: Styles;
  readonly fonts: ProjectFontSupport;
  readonly onChange: (update: (bundle: LayoutBundle) => LayoutBundle) => void;
}

/** The styles of the book. What changes one is in a window of its own. */
export function StylesDock({ bundle, styles, onChange, ...rest }: StylesDockProps) {
  return (
    <StylesPanel
      {...rest}
      styles={bundle.styles}
      labels={useLabels().styles}
      usageOf={(id) => paragraphStyleUse(bundle, id)}
      onEditParagraph={(id) => styles.edit("paragraph", id)}
      onEditCharacter={(id) => styles.edit("character", id)}
      onDuplicateParagraph={(id) => onChange((before) => duplicateParagraphStyle(before, id)?.bundle ?? before)}
      onDeleteParagraph={(id) => onChange((before) => deleteParagraphStyle(before, id))}
      onDeleteCharacter={(id) => onChange((before) => deleteCharacterStyle(before, id))}
      onUse={(type, id) => onChange((before) => setSemanticStyle(before, type, id))}
    />
  );
}

/** It stays open while the author looks at another dock. */
export function StyleWindow({ bundle, styles, fonts }: Pick<StylesDockProps, "bundle" | "styles" | "fonts">) {
  const { styles: labels } = useLabels();
  const { edited } = styles;
  const isOpen = Boolean(edited);
  // Not before it opens: to look for a font on the computer takes longer than a frame.
  const choices = useMemo(() => (isOpen ? fontChoices(fonts.fonts, installedFonts()) : []), [fonts.fonts, isOpen]);
  if (!edited) return null;
  const { paragraphStyles, characterStyles } = bundle.styles;
  return (
    <StyleDialog
      key={edited.style.id}
      kind={edited.kind}
      style={edited.style}
      all={edited.kind === "paragraph" ? paragraphStyles : characterStyles}
      labels={labels}
      fonts={choices}
      onPreviewFonts={fonts.preview}
      onSave={styles.save}
      onCancel={styles.cancel}
      onPreview={styles.preview}
    />
  );
}
