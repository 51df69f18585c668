import type { CharacterStyle, LayoutBundle, ParagraphStyle } from "@marlevo/core";
import {
  blankCharacterStyle,
  blankParagraphStyle,
  saveCharacterStyle,
  saveParagraphStyle,
} from "@marlevo/layout-engine";
import { useMemo, useState } from "react";
import type { StyleDraft, StyleKind } from "../panels/styleDraft";

export interface EditedStyle {
  readonly kind: StyleKind;
  readonly style: ParagraphStyle | CharacterStyle;
}

/** The style that the author is changing, and what the pages show meanwhile. */
export interface Styles {
  /** The layout with the style as it is being changed. It is never stored. */
  readonly shown: LayoutBundle;
  readonly isPreviewed: boolean;
  readonly edited: EditedStyle | null;
  /** Without an id it is a new one. */
  readonly edit: (kind: StyleKind, id: string | null) => void;
  readonly preview: (draft: ParagraphStyle | null) => void;
  readonly save: (draft: StyleDraft) => void;
  readonly cancel: () => void;
}

export function useStyles(
  bundle: LayoutBundle,
  onChange: (update: (bundle: LayoutBundle) => LayoutBundle) => void,
): Styles {
  const [edited, setEdited] = useState<EditedStyle | null>(null);
  const [draft, setDraft] = useState<ParagraphStyle | null>(null);
  const shown = useMemo(() => (draft ? saveParagraphStyle(bundle, draft) : bundle), [bundle, draft]);
  return {
    shown,
    isPreviewed: draft !== null,
    edited,
    edit(kind, id) {
      const { styles } = bundle;
      const [blank, stored] =
        kind === "paragraph"
          ? [blankParagraphStyle, styles.paragraphStyles]
          : [blankCharacterStyle, styles.characterStyles];
      const style = id === null ? blank(styles) : stored.find((it) => it.id === id);
      if (style) setEdited({ kind, style });
    },
    preview: setDraft,
    save(changed) {
      const save = edited?.kind === "character" ? saveCharacterStyle : saveParagraphStyle;
      onChange((before) => save(before, changed));
      setEdited(null);
    },
    cancel: () => setEdited(null),
  };
}
