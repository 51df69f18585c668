import { Button, TextInput } from "@marlevo/kit";
import { type FormEvent, useId, useRef, useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

/** Begins a book, or opens one that is not in the list. */
export function NewProject() {
  const { createProject, openDialog } = useController();
  const busy = useProject((state) => state.busy);
  const isFirstBook = useProject((state) => state.recents.length === 0);
  const [title, setTitle] = useState("");
  const [isMissing, setIsMissing] = useState(false);
  const field = useRef<HTMLInputElement>(null);
  const noteId = useId();

  function create(event: FormEvent): void {
    event.preventDefault();
    const trimmed = title.trim();
    setIsMissing(trimmed === "");
    if (trimmed === "") field.current?.focus();
    else void createProject(trimmed);
  }

  return (
    <>
      <form className="mlv-new-project" onSubmit={create}>
        <TextInput
          own
          ref={field}
          aria-label={t("home.titleLabel")}
          aria-describedby={noteId}
          aria-invalid={isMissing || undefined}
          placeholder={t("home.titlePlaceholder")}
          maxLength={120}
          autoFocus={isFirstBook}
          value={title}
          onChange={({ currentTarget: { value } }) => {
            setTitle(value);
            if (value.trim() !== "") setIsMissing(false);
          }}
        />
        <Button kind="primary" type="submit" disabled={busy}>
          {t("home.create")}
        </Button>
      </form>
      <div id={noteId} className="mlv-new-project__notes">
        {isMissing && (
          <p role="alert" className="mlv-field__error">
            {t("home.titleMissing", { button: t("home.create") })}
          </p>
        )}
        <p className="mlv-small">{t("home.createHint")}</p>
      </div>
      <Button disabled={busy} onClick={() => void openDialog()}>
        {t("home.open")}
      </Button>
    </>
  );
}
