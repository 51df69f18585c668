import {
  type Binder,
  customKindIds,
  fichasOfKind,
  filterByText,
  findLoreTemplate,
  unclassifiedFichas,
} from "@marlevo/core";
import { Button, EmptyText, Screen, ScreenHead, SearchField, takeFreeKeyboard } from "@marlevo/kit";
import { useMemo, useState } from "react";
import { FichaDialog } from "../../../components/FichaDialog";
import { LongList } from "../../../components/list/LongList";
import { t } from "../../../i18n/t";
import { useProject } from "../../../state/useProject";
import { useWorkspace } from "../../../state/workspace";
import { ExportFichas } from "../ExportFichas";
import { pluralOf } from "../loreSections";
import { usePageKeyboard } from "../usePageKeyboard";
import { FichaCard } from "./FichaCard";
import "./LoreKindSection.css";

export interface LoreKindSectionProps {
  /** The id of a kind, or "unsorted" for the fichas that have none. */
  readonly kind: string;
}

const NOTHING: Binder = [];
/** With its picture. */
const CARD_HEIGHT_PX = 145;

/** The fichas of one kind. */
export function LoreKindSection({ kind }: LoreKindSectionProps) {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const lore = useProject((state) => state.manifest?.lore);
  const [query, setQuery] = useState("");
  const [isCreating, setIsCreating] = useState(false);
  const page = usePageKeyboard();

  const template = findLoreTemplate(lore, kind);
  const kindName = template?.name.toLocaleLowerCase("es") ?? "";
  const heading = template ? pluralOf(template) : t("lore.sections.unsorted");
  const fichas = useMemo(
    () => (template ? fichasOfKind(binder, kind) : unclassifiedFichas(binder, customKindIds(lore))),
    [binder, lore, kind, template],
  );
  const shown = useMemo(() => filterByText(fichas, query), [fichas, query]);

  function whyEmpty(): string {
    if (fichas.length > 0) return t("lore.fichas.noMatches");
    return t(template ? "lore.fichas.empty" : "lore.fichas.unsortedEmpty");
  }

  return (
    <Screen ref={page} aria-label={heading} className="mlv-fichas">
      <ScreenHead
        title={heading}
        hint={template ? t("lore.fichas.hint", { kind: kindName }) : t("lore.fichas.unsortedHint")}
      >
        <ExportFichas name={heading} fichas={fichas} />
        {template && (
          <Button kind="primary" onClick={() => setIsCreating(true)}>
            {t("lore.fichas.new", { kind: kindName })}
          </Button>
        )}
      </ScreenHead>
      {fichas.length > 0 && (
        <SearchField ref={takeFreeKeyboard} label={t("lore.fichas.search")} value={query} onChange={setQuery} />
      )}
      {shown.length > 0 ? (
        <LongList
          className="mlv-grid mlv-grid--entries"
          aria-label={t("lore.fichas.list", { title: template?.name ?? heading })}
          items={shown}
          rowHeightPx={CARD_HEIGHT_PX}
        >
          {(ficha) => <FichaCard node={ficha} unsorted={!template} lore={lore} />}
        </LongList>
      ) : (
        <EmptyText>{whyEmpty()}</EmptyText>
      )}
      {isCreating && (
        <FichaDialog
          fixedTemplate={kind}
          onClose={() => setIsCreating(false)}
          onCreated={() => useWorkspace.getState().setMode("write")}
        />
      )}
    </Screen>
  );
}
