import { ASSISTANT_MODELS, type AssistantConfigChange, type AssistantStatus } from "@marlevo/core";
import { Button, Checkbox, Field, Links, Select, TextInput } from "@marlevo/kit";
import { type FormEvent, useState } from "react";
import { t } from "../../../../i18n/t";

interface AssistantOffProps {
  readonly status: AssistantStatus;
  readonly onChange: (change: AssistantConfigChange) => void;
  readonly onRemoveKey: () => void;
}

/** What the assistant does and what leaves the computer, before anything does. */
export function AssistantOff({ status, onChange, onRemoveKey }: AssistantOffProps) {
  const { configured, keyHint, canStoreKey } = status;
  const [key, setKey] = useState("");
  const [model, setModel] = useState(status.model);
  const [consents, setConsents] = useState(false);
  const canTurnOn = consents && (configured || key.trim() !== "");

  function turnOn(event: FormEvent): void {
    event.preventDefault();
    if (canTurnOn) onChange({ ...(!configured && { apiKey: key.trim() }), model, enabled: true });
  }

  return (
    <>
      <p>{t("assistant.intro")}</p>
      <p className="mlv-small">{t("assistant.privacy")}</p>
      {canStoreKey ? (
        <form onSubmit={turnOn}>
          {configured ? (
            <p>{t("assistant.keyKept", { hint: keyHint })}</p>
          ) : (
            <Field label={t("assistant.keyLabel")}>
              <TextInput
                type="password"
                autoComplete="off"
                spellCheck={false}
                placeholder={t("assistant.keyPlaceholder")}
                value={key}
                onChange={(event) => setKey(event.target.value)}
              />
            </Field>
          )}
          <Select
            label={t("assistant.modelLabel")}
            value={model}
            options={ASSISTANT_MODELS.map(({ id, label }) => ({ value: id as string, text: label }))}
            onChange={setModel}
          />
          <Checkbox label={t("assistant.consent")} checked={consents} onChange={setConsents} />
          <Button type="submit" disabled={!canTurnOn}>
            {t(configured ? "assistant.turnOn" : "assistant.saveOn")}
          </Button>
        </form>
      ) : (
        <p role="alert">{t("assistant.cannotStore")}</p>
      )}
      {canStoreKey && configured && (
        <Links>
          <Button kind="link" onClick={onRemoveKey}>
            {t("assistant.removeKey")}
          </Button>
        </Links>
      )}
    </>
  );
}
