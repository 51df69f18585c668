import { isHidden, loreTemplates, MAX_TITLE } from "@marlevo/core";
import { Button, Checkbox, Dialog, Field, Select, TextInput } from "@marlevo/kit";
import { type KeyboardEvent, useState } from "react";
import { flushSync } from "react-dom";
import { t } from "../i18n/t";
import { useController, useProject } from "../state/useProject";
import { requestWriteFocus } from "../state/writeFocus";

export interface FichaDialogProps {
  readonly onClose: () => void;
  /** The kind of ficha; without it the author chooses one. */
  readonly fixedTemplate?: string;
  /** The row of the outline that the author is at. */
  readonly nearId?: string | undefined;
  readonly onCreated?: () => void;
}

/** Makes a ficha with the fields of its kind, ready to be filled in. */
export function FichaDialog({ onClose, fixedTemplate, nearId, onCreated }: FichaDialogProps) {
  const { createFicha } = useController();
  const lore = useProject((state) => state.manifest?.lore);
  const templates = loreTemplates(lore).filter(({ id }) => !isHidden(lore, id));
  const [templateId, setTemplateId] = useState(fixedTemplate ?? templates[0]?.id ?? "character");
  const [name, setName] = useState("");
  const [isForGlossary, setIsForGlossary] = useState(true);
  const [isBusy, setIsBusy] = useState(false);
  const fields = templates.find(({ id }) => id === templateId)?.fields ?? [];

  async function create(): Promise<void> {
    if (isBusy || name.trim() === "") return;
    setIsBusy(true);
    requestWriteFocus(); // the author goes on in its first field
    const id = await createFicha(templateId, name, { glossary: isForGlossary, nearId });
    if (!id) return setIsBusy(false);
    onCreated?.();
    flushSync(onClose); // before the next frame, in which an open dialog would take the keyboard back
  }

  function onKeyDown(event: KeyboardEvent): void {
    if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
    event.preventDefault(); // or the text, which has the keyboard by then, would get a new line
    void create();
  }

  return (
    <Dialog
      title={t("ficha.title")}
      onClose={isBusy ? undefined : onClose}
      actions={
        <>
          <Button disabled={isBusy} onClick={onClose}>
            {t("ficha.cancel")}
          </Button>
          <Button kind="primary" disabled={isBusy || name.trim() === ""} onClick={() => void create()}>
            {t("ficha.create")}
          </Button>
        </>
      }
    >
      {fixedTemplate === undefined ? (
        <Field label={t("ficha.template")} hint={t("ficha.fields", { fields: fields.join(", ") })}>
          <Select
            value={templateId}
            options={templates.map((template) => ({ value: template.id, text: template.name }))}
            onChange={setTemplateId}
          />
        </Field>
      ) : (
        <p className="mlv-small">{t("ficha.fields", { fields: fields.join(", ") })}</p>
      )}
      <Field label={t("ficha.name")}>
        <TextInput
          own
          autoFocus
          maxLength={MAX_TITLE}
          placeholder={t("ficha.namePlaceholder")}
          value={name}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={onKeyDown}
        />
      </Field>
      <Checkbox label={t("ficha.glossary")} checked={isForGlossary} onChange={setIsForGlossary} />
      <p className="mlv-small">{t("ficha.hint")}</p>
    </Dialog>
  );
}
