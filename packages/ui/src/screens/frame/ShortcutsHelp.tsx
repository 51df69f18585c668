import { Button, Dialog, TextInput } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useShortcuts } from "../../state/shortcuts";
import { useProject } from "../../state/useProject";
import { type Destination, destinationsOf } from "./destinations";
import "./ShortcutsHelp.css";

/** Every destination with its key, which can be changed right there. */
export function ShortcutsHelp({ onClose }: { readonly onClose: () => void }) {
  const { bindings, assign, reset } = useShortcuts();
  const [changed, setChanged] = useState<string>();
  const destinations = destinationsOf(useProject((state) => state.manifest?.lore));
  const free = destinations.filter(({ action }) => !bindings[action]);
  const row = ({ action, name }: Destination) => (
    <li key={action}>
      <span className="mlv-cut" title={name}>
        {name}
      </span>
      <kbd className="mlv-small">Alt +</kbd>
      <TextInput
        aria-label={t("shortcuts.keyOf", { name })}
        value={bindings[action] ?? ""}
        placeholder="—"
        maxLength={1}
        autoFocus={action === changed} // with its key it goes to the other list, and the keyboard with it
        onFocus={(event) => event.currentTarget.select()}
        onKeyDown={(event) => event.currentTarget.select()} // the next key takes the place of a wrong one
        onChange={(event) => {
          setChanged(action);
          assign(action, event.currentTarget.value || null);
        }}
      />
    </li>
  );

  return (
    <Dialog
      title={t("shortcuts.title")}
      onClose={onClose}
      actions={
        <>
          <Button kind="quiet" onClick={reset}>
            {t("shortcuts.reset")}
          </Button>
          <Button onClick={onClose}>{t("shortcuts.close")}</Button>
        </>
      }
    >
      <p>{t("shortcuts.intro")}</p>
      <ul aria-label={t("shortcuts.assigned")} className="mlv-shortcuts">
        {destinations.filter(({ action }) => bindings[action]).map(row)}
      </ul>
      {free.length > 0 && (
        <>
          <h3 className="mlv-heading">{t("shortcuts.free")}</h3>
          <ul aria-label={t("shortcuts.free")} className="mlv-shortcuts">
            {free.map(row)}
          </ul>
        </>
      )}
      <p className="mlv-small">{t("shortcuts.note")}</p>
    </Dialog>
  );
}
