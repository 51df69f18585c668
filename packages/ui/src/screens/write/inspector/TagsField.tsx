/*
 * Edits the tags of a node and saves the list through setNodeInfo. Suggestions are the tags used
 * in the binder, or none while no manifest is loaded; a node without tags starts from an empty
 * list.
 */
import { usedTags } from "@marlevo/core";
import { Field } from "@marlevo/kit";
import { TagEditor } from "../../../components/TagEditor";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import type { OfNode } from "./NodeInfoPanel";

export function TagsField({ node: { id, tags = [] } }: OfNode) {
  const { setNodeInfo } = useController();
  return (
    <Field group label={t("info.tags")}>
      <TagEditor
        label={t("info.tags")}
        tags={tags}
        onChange={(typed) => setNodeInfo(id, { tags: typed })}
        suggest={({ manifest }) => usedTags(manifest?.binder ?? [])}
      />
    </Field>
  );
}
