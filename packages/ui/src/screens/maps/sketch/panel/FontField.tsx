import { Field } from "@marlevo/kit";
import { FontPicker, fontChoices, type ProjectFontSupport } from "@marlevo/layout-ui";
import { createContext, useContext, useMemo, useState } from "react";
import { t } from "../../../../i18n/t";

interface FontFieldProps {
  readonly label: string;
  /** "" for the font of the map. */
  readonly value: string;
  readonly onChange: (family: string) => void;
}

/** Fonts of the project, which the editor loads for its drawing too. */
export const MapFonts = createContext<ProjectFontSupport | null>(null);

export function FontField({ label, value, onChange }: FontFieldProps) {
  const support = useContext(MapFonts);
  const fonts = support?.fonts;
  // The map keeps no space at the end of a name, but the author types one before each further word.
  const [typed, setTyped] = useState(value);
  const choices = useMemo(() => fontChoices(fonts ?? []), [fonts]);
  return (
    <Field label={label}>
      <FontPicker
        label={label}
        value={typed.trim() === value ? typed : value}
        placeholder={t("boards.sketch.fontDefault")}
        choices={choices}
        groupLabels={{
          project: t("boards.sketch.fontGroups.project"),
          book: t("boards.sketch.fontGroups.book"),
          sans: t("boards.sketch.fontGroups.sans"),
          display: t("boards.sketch.fontGroups.display"),
          system: t("boards.sketch.fontGroups.system"),
        }}
        noMatch={t("boards.sketch.fontNoMatch")}
        onPreview={support?.preview}
        onChange={(family) => {
          setTyped(family);
          onChange(family);
        }}
      />
    </Field>
  );
}
