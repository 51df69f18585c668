import { allFichas, type Binder, type BinderNode, findRoot, foldText, scenesOfFolder } from "@marlevo/core";
import { Field, SearchField, Select } from "@marlevo/kit";
import { useMemo, useState } from "react";
import { t } from "../i18n/t";
import { useProject } from "../state/useProject";

interface NodeLinkSelectProps {
  readonly label: string;
  /** The id of a scene or ficha. */
  readonly value: string | undefined;
  readonly onChange: (id: string | null) => void;
}

/** Ties a place to what happens there, or to what is written about it. */
export function NodeLinkSelect({ label, value, onChange }: NodeLinkSelectProps) {
  const binder = useProject(({ manifest }) => manifest?.binder ?? NOTHING);
  const [query, setQuery] = useState("");
  const { scenes, fichas } = useMemo(() => nodesOf(binder), [binder]);
  const sought = foldText(query).trim();
  const optionsOf = (nodes: readonly BinderNode[], group: string) => {
    const found = nodes.filter(({ title }) => foldText(title).includes(sought)).slice(0, MAX_OPTIONS);
    const current = nodes.find(({ id }) => id === value);
    const shown = current && !found.includes(current) ? [current, ...found] : found;
    return shown.map(({ id, title }) => ({ value: id, text: title, group }));
  };
  const options = [
    ...optionsOf(scenes, t("boards.plan.linkScenes")),
    ...optionsOf(fichas, t("boards.plan.linkFichas")),
  ];
  return (
    <Field group label={label}>
      <SearchField label={t("boards.plan.linkSearch")} value={query} onChange={setQuery} />
      <Select
        aria-label={label}
        value={options.find((option) => option.value === value)?.value ?? ""}
        options={[{ value: "", text: t("boards.plan.noLink") }, ...options]}
        onChange={(id) => onChange(id || null)}
      />
    </Field>
  );
}

const NOTHING: Binder = [];

/** Of each group, so that the list opens at once. The search reaches the others. */
const MAX_OPTIONS = 80;

function nodesOf(binder: Binder) {
  if (binder.length === 0) return { scenes: [], fichas: [] };
  return { scenes: scenesOfFolder(binder, findRoot(binder, "manuscript").id), fichas: allFichas(binder) };
}
