/*
 * Offers the books of the binder that have no layout yet and starts one in the chosen page format.
 * A press calls bring with the book and the preset, and the id of the new layout goes to the
 * owner, who decides what to show. The list follows from the binder and the layouts at each draw,
 * so a book leaves it once a layout names it as its source.
 */
import { type Binder, bookChoices, type LayoutRecord } from "@marlevo/core";
import { Button, Field, Select } from "@marlevo/kit";
import { PAGE_PRESETS } from "@marlevo/layout-engine";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { bookWords } from "./bookWords";

interface BringBookProps {
  readonly layouts: readonly LayoutRecord[];
  readonly onBrought: (layoutId: string) => void;
}

/** The books that were not laid out yet, and the format in which one begins. */
export function BringBook({ layouts, onBrought }: BringBookProps) {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const { bring } = useController().layouts;
  // One choice for the whole list; it stays for the next book while this is mounted.
  const [preset, setPreset] = useState(PAGE_PRESETS[0].id);
  const books = binder.length === 0 ? [] : bookChoices(binder);
  // With books a and b and a layout whose source is a, only b is left; removing that layout offers
  // a again.
  const left = books.filter(({ id }) => !layouts.some(({ sourceNodeId }) => sourceNodeId === id));

  async function bringBook(bookId: string): Promise<void> {
    // Without a layout in return the owner isn't called and the list stays as it is.
    const layout = await bring(bookId, preset);
    if (layout) onBrought(layout.id);
  }

  return (
    <section aria-label={t("layoutScreen.bring")} className="mlv-layouts__bring">
      <p className="mlv-small mlv-muted">{t("layoutScreen.bringHint")}</p>
      <Field label={t("layoutScreen.format")}>
        <Select
          value={preset}
          options={PAGE_PRESETS.map(({ id, name }) => ({ value: id, text: name }))}
          onChange={setPreset}
        />
      </Field>
      {left.length === 0 ? (
        <p className="mlv-muted">{t("layoutScreen.allBrought")}</p>
      ) : (
        <ul>
          {left.map(({ id, role, title }) => (
            <li key={id}>
              <Button onClick={() => void bringBook(id)}>
                <span className="mlv-cut">
                  {role === "manuscript" ? t("layoutScreen.wholeManuscript") : title} · {bookWords(binder, id)}
                </span>
              </Button>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}

/**
 * One shared array, so the fallback is the same value at every draw.
 */
const NOTHING: Binder = [];
