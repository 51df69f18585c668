import { usedTags } from "@marlevo/core";
import { Field, Tag, Tags, useDraft } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import type { OfNode } from "./NodeInfoPanel";
import { SuggestingInput } from "./SuggestingInput";

/** The tags of a scene, and a field that adds what is typed into it: one tag, or several with commas between them. */
export function TagsField({ node: { id, tags = [] } }: OfNode) {
  const { setNodeInfo } = useController();
  const draft = useDraft<HTMLInputElement>("", (typed) => setNodeInfo(id, { tags: [...tags, ...typed.split(",")] }));
  return (
    <Field group label={t("info.tags")}>
      {tags.length > 0 && (
        <Tags>
          {tags.map((tag) => (
            <Tag
              key={tag}
              removeLabel={t("info.removeTag", { tag })}
              onRemove={() => setNodeInfo(id, { tags: tags.filter((other) => other !== tag) })}
            >
              {tag}
            </Tag>
          ))}
        </Tags>
      )}
      <SuggestingInput
        aria-label={t("info.tags")}
        placeholder={t("info.tagsHint")}
        suggest={(binder) => usedTags(binder).filter((tag) => !tags.includes(tag))}
        onKeyDown={(event) => {
          if ((event.key !== "Enter" && event.key !== ",") || draft.value.trim() === "") return;
          event.preventDefault();
          draft.onBlur(); // as if the field were left, but the author may want to add another one
        }}
        {...draft}
      />
    </Field>
  );
}
