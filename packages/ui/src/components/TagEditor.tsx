import { Tag, Tags, useDraft } from "@marlevo/kit";
import { t } from "../i18n/t";
import type { ProjectState } from "../state/projectState";
import { SuggestingInput } from "./SuggestingInput";

export interface TagEditorProps {
  readonly label: string;
  readonly tags: readonly string[];
  /** As typed: the rules for tags are yet to be applied. */
  readonly onChange: (tags: readonly string[]) => void;
  /** Tags that are in use elsewhere. */
  readonly suggest: (state: ProjectState) => readonly string[];
}

/** Tags, and a field that adds what is typed into it: one tag, or several with commas between them. */
export function TagEditor({ label, tags, onChange, suggest }: TagEditorProps) {
  const draft = useDraft<HTMLInputElement>("", (typed) => onChange([...tags, ...typed.split(",")]), "whole");
  return (
    <>
      {tags.length > 0 && (
        <Tags>
          {tags.map((tag) => (
            <Tag
              key={tag}
              removeLabel={t("info.removeTag", { tag })}
              onRemove={() => {
                if (tags.length === 1) draft.ref.current?.focus();
                onChange(tags.filter((other) => other !== tag));
              }}
            >
              {tag}
            </Tag>
          ))}
        </Tags>
      )}
      <SuggestingInput
        aria-label={label}
        placeholder={t("info.tagsHint")}
        suggest={(state) => suggest(state).filter((tag) => !tags.includes(tag))}
        onKeyDown={(event) => {
          if ((event.key !== "Enter" && event.key !== ",") || draft.value.trim() === "") return;
          event.preventDefault();
          draft.onBlur(); // as if the field were left, but the author may want to add another one
        }}
        {...draft}
      />
    </>
  );
}
