import { type BoardKind, MAX_TITLE } from "@marlevo/core";
import { Button, closeOnEscape, TextInput } from "@marlevo/kit";
import type { FormEvent } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";

export interface NewBoardProps {
  readonly kind: BoardKind;
  readonly name: string;
  readonly onName: (name: string) => void;
  readonly onCancel: () => void;
  readonly onCreated: (id: string) => void;
}

/** Names a new board. Without a name it takes that of its kind. */
export function NewBoard({ kind, name, onName, onCancel, onCreated }: NewBoardProps) {
  const { boards } = useController();

  function create(event: FormEvent): void {
    event.preventDefault();
    onCreated(boards.create(kind, name).id);
  }

  return (
    <form className="mlv-boards__new" onSubmit={create}>
      <TextInput
        own
        autoFocus
        aria-label={t("boards.name")}
        placeholder={t(`boards.namePlaceholder.${kind}`)}
        maxLength={MAX_TITLE}
        value={name}
        onChange={(event) => onName(event.target.value)}
        onKeyDown={closeOnEscape(onCancel)}
      />
      <Button type="submit" kind="primary">
        {t("boards.create")}
      </Button>
      <Button onClick={onCancel}>{t("boards.cancel")}</Button>
    </form>
  );
}
