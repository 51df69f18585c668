import { type CategoryInput, type CustomCategory, LORE_CATEGORY_LIMITS } from "@marlevo/core";
import { Button, Field, TextArea, TextInput } from "@marlevo/kit";
import { type FormEvent, useState } from "react";
import { t } from "../../../i18n/t";
import { useUnsentTexts } from "../../../state/useUnsentTexts";

export interface CategoryFormProps {
  /** Left out for a new one. */
  readonly initial?: CustomCategory;
  readonly submitLabel: string;
  /** Answers why the category cannot be, or null. */
  readonly onSubmit: (input: CategoryInput) => string | null;
  readonly onCancel?: () => void;
}

const EMPTY = { name: "", singular: "", fields: "" };

export function CategoryForm({ initial, submitLabel, onSubmit, onCancel }: CategoryFormProps) {
  const [unsent, setUnsent] = useUnsentTexts("category");
  const [typed, setTyped] = useState({
    ...EMPTY,
    ...(initial ? { ...initial, fields: initial.fields.join("\n") } : unsent),
  });
  const [problem, setProblem] = useState<string | null>(null);
  const { name, singular, fields } = typed;

  function type(change: Partial<typeof EMPTY>): void {
    const next = { ...typed, ...change };
    setTyped(next);
    if (!initial) setUnsent(next);
  }

  function submit(event: FormEvent): void {
    event.preventDefault();
    const found = onSubmit({ name, singular, fields: fields.split("\n") });
    setProblem(found);
    if (!found && !initial) type(EMPTY);
  }

  return (
    <form className="mlv-category-form" onSubmit={submit}>
      <Field label={t("lore.categories.name")}>
        <TextInput
          own
          autoFocus={initial !== undefined}
          maxLength={LORE_CATEGORY_LIMITS.maxName}
          placeholder={t("lore.categories.namePlaceholder")}
          value={name}
          onChange={(event) => type({ name: event.target.value })}
        />
      </Field>
      <Field label={t("lore.categories.singular")}>
        <TextInput
          own
          maxLength={LORE_CATEGORY_LIMITS.maxName}
          placeholder={t("lore.categories.singularPlaceholder")}
          value={singular}
          onChange={(event) => type({ singular: event.target.value })}
        />
      </Field>
      <Field label={t("lore.categories.fields")}>
        <TextArea
          own
          rows={4}
          placeholder={t("lore.categories.fieldsPlaceholder")}
          value={fields}
          onChange={(event) => type({ fields: event.target.value })}
        />
      </Field>
      {problem && (
        <p role="alert" className="mlv-field__error">
          {problem}
        </p>
      )}
      <div className="mlv-categories__actions">
        <Button type="submit">{submitLabel}</Button>
        {onCancel && <Button onClick={onCancel}>{t("lore.categories.cancel")}</Button>}
      </div>
    </form>
  );
}
