import { type Binder, bookChoices, formatCount, type LayoutRecord, totalWords } from "@marlevo/core";
import { EmptyText, Field, IconButton, LineButton, Select, SideColumn, Strip } from "@marlevo/kit";
import { PAGE_PRESETS } from "@marlevo/layout-engine";
import { decimalText } from "@marlevo/layout-ui";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

interface LayoutListProps {
  readonly layouts: readonly LayoutRecord[];
  readonly currentId: string | undefined;
  readonly onChoose: (id: string) => void;
}

const NOTHING: Binder = [];

/** The books that were brought to be laid out, and the way to bring another. */
export function LayoutList({ layouts, currentId, onChoose }: LayoutListProps) {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const [isBringing, setIsBringing] = useState(false);
  return (
    <SideColumn side="left" aria-label={t("layoutScreen.books")}>
      <Strip>
        <h2 className="mlv-heading">{t("layoutScreen.title")}</h2>
        <IconButton expanded={isBringing} onClick={() => setIsBringing(!isBringing)}>
          {t("layoutScreen.bring")}
        </IconButton>
      </Strip>
      {isBringing && <BringBook binder={binder} layouts={layouts} onBrought={onChoose} />}
      {layouts.length === 0 && !isBringing && <EmptyText>{t("layoutScreen.empty")}</EmptyText>}
      {layouts.map(({ id, title, bundle, sourceNodeId }) => {
        const { width, height } = bundle.document.defaultPageSize;
        return (
          <LineButton key={id} current={id === currentId} className="mlv-layouts__book" onClick={() => onChoose(id)}>
            <span className="mlv-name mlv-cut" title={title}>
              {title}
            </span>
            <span className="mlv-small mlv-muted">
              {decimalText(width, 2)} × {decimalText(height, 2)} mm · {wordsOf(binder, sourceNodeId)}
            </span>
          </LineButton>
        );
      })}
    </SideColumn>
  );
}

interface BringBookProps {
  readonly binder: Binder;
  readonly layouts: readonly LayoutRecord[];
  readonly onBrought: (layoutId: string) => void;
}

function BringBook({ binder, layouts, onBrought }: BringBookProps) {
  const { bring } = useController().layouts;
  const [preset, setPreset] = useState(PAGE_PRESETS[0].id);
  const books = binder.length === 0 ? [] : bookChoices(binder);
  const left = books.filter(({ id }) => !layouts.some(({ sourceNodeId }) => sourceNodeId === id));

  async function bringBook(bookId: string): Promise<void> {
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
              <LineButton onClick={() => void bringBook(id)}>
                <span className="mlv-cut">
                  {role === "manuscript" ? t("layoutScreen.wholeManuscript") : title} · {wordsOf(binder, id)}
                </span>
              </LineButton>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}

function wordsOf(binder: Binder, bookId = ""): string {
  const { words } = totalWords(binder, bookId);
  return t("layoutScreen.words", { count: words, value: formatCount(words) });
}
