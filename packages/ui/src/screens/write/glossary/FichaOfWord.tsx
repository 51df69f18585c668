/*
 * Shows the ficha linked to a glossary entry, or offers to make one from a template. The linked
 * ficha is looked up in the project's binder on each store change, so once a new one is linked the
 * form gives way to the button that opens it. Both ways ask for the writing focus before they call
 * the controller.
 */
import { BIBLE_TEMPLATES, linkedFicha } from "@marlevo/core";
import { Button, Select } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { requestWriteFocus } from "../../../state/writeFocus";
import type { OfEntry } from "./EntryCard";

/** The ficha that tells all about the word, or the way to make one. Either opens in the glossary's place. */
export function FichaOfWord({ entry }: OfEntry) {
  const { select } = useController();
  // While there is no manifest the result is falsy, so the form for a new ficha shows, just as for
  // an entry that has none.
  const ficha = useProject(({ manifest }) => manifest && linkedFicha(manifest.binder, entry));

  function open(id: string): void {
    requestWriteFocus();
    void select(id);
  }

  return (
    <section aria-label={t("ficha.glossaryTitle")}>
      <h2 className="mlv-heading">{t("ficha.glossaryTitle")}</h2>
      {ficha ? <Button onClick={() => open(ficha.id)}>{t("ficha.openFicha")}</Button> : <NewFicha entry={entry} />}
    </section>
  );
}

function NewFicha({ entry }: OfEntry) {
  const { createFicha } = useController();
  const [isBusy, setIsBusy] = useState(false);
  const [chosenId, setChosenId] = useState<string | null>(null);
  // The author's own pick wins, then the template whose category equals the entry's, then the
  // first of the list. As long as nothing is picked, chosenId is null and matches no template, so
  // the proposal follows the entry's category when that changes.
  const template =
    BIBLE_TEMPLATES.find(({ id }) => id === chosenId) ??
    BIBLE_TEMPLATES.find(({ category }) => category === entry.category) ??
    BIBLE_TEMPLATES[0];

  async function create(): Promise<void> {
    // Disables the button until createFicha is done, so that a second click does not make a second
    // ficha.
    setIsBusy(true);
    requestWriteFocus();
    if (template) await createFicha(template.id, entry.term, { entryId: entry.id });
    setIsBusy(false);
  }

  return (
    <>
      <p className="mlv-muted">{t("ficha.none")}</p>
      <div className="mlv-entry-card__line">
        <Select
          aria-label={t("ficha.template")}
          value={template?.id ?? ""}
          options={BIBLE_TEMPLATES.map(({ id, name }) => ({ value: id, text: name }))}
          onChange={setChosenId}
        />
        <Button disabled={isBusy} onClick={() => void create()}>
          {t("ficha.createFor", { template: template?.name.toLocaleLowerCase("es") ?? "" })}
        </Button>
      </div>
    </>
  );
}
