import { allFichas, type Binder, type BinderNode, findLoreTemplate } from "@marlevo/core";
import { Select } from "@marlevo/kit";
import { useMemo } from "react";
import { t } from "../i18n/t";
import { useProject } from "../state/useProject";

export interface FichaSelectProps {
  readonly label: string;
  /** The id of the ficha, which may be gone. */
  readonly value: string | null | undefined;
  /** The kind whose fichas come first. */
  readonly preferKind?: string;
  readonly onChange: (id: string | null) => void;
}

const NOTHING: Binder = [];

/** Ties something on a board to a ficha. */
export function FichaSelect({ label, value, preferKind, onChange }: FichaSelectProps) {
  const fichas = useProject(({ manifest }) => allFichas(manifest?.binder ?? NOTHING));
  const lore = useProject(({ manifest }) => manifest?.lore);
  const options = useMemo(() => {
    const isPreferred = (ficha: BinderNode) => preferKind !== undefined && ficha.loreKind === preferKind;
    const ordered = [...fichas.filter(isPreferred), ...fichas.filter((ficha) => !isPreferred(ficha))];
    return ordered.map(({ id, title, loreKind }) => {
      const kind = findLoreTemplate(lore, loreKind)?.name ?? t("lore.sections.unsorted");
      return { value: id, text: `${title} (${kind})` };
    });
  }, [fichas, lore, preferKind]);
  return (
    <Select
      label={label}
      value={options.find((option) => option.value === value)?.value ?? ""}
      options={[{ value: "", text: t("boards.noFicha") }, ...options]}
      onChange={(id) => onChange(id || null)}
    />
  );
}
