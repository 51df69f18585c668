import { type BinderNode, statusChoices } from "@marlevo/core";
import { Select } from "@marlevo/kit";
import { useShallow } from "zustand/react/shallow";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

export interface StatusSelectProps {
  readonly node: BinderNode;
  /** Those that are offered everywhere; the node's own spelling joins them. */
  readonly statuses: readonly string[];
}

export function StatusSelect({ node: { id, title, status = "" }, statuses }: StatusSelectProps) {
  const { setNodeInfo } = useController();
  const choices = new Set([...statuses, ...(status ? [status] : [])]);
  return (
    <Select
      quiet
      label={t("cork.statusOf", { title })}
      value={status}
      options={[{ value: "", text: t("cork.noStatus") }, ...[...choices].map((value) => ({ value, text: value }))]}
      onChange={(value) => setNodeInfo(id, { status: value })}
    />
  );
}

/** The statuses that are offered everywhere. The same list for as long as it says the same, or every card would be drawn again. */
export function useStatuses(): readonly string[] {
  return useProject(useShallow(({ manifest }) => statusChoices(manifest?.binder ?? [])));
}
