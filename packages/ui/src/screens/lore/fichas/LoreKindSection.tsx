import {
  type Binder,
  customKindIds,
  fichasOfKind,
  filterByText,
  findLoreTemplate,
  unclassifiedFichas,
} from "@marlevo/core";
import { Button, EmptyText, Grid, Screen, ScreenHead, SearchField, takeFreeKeyboard } from "@marlevo/kit";
import { useDeferredValue, useMemo, useState } from "react";
import { FichaDialog } from "../../../components/FichaDialog";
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
  const shown = filterByText(fichas, query);
  const isRestDrawn = useDeferredValue(true, false); // the first ones fill the view while hundreds follow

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
        <Grid of="entries" aria-label={t("lore.fichas.list", { title: template?.name ?? heading })}>
          {(isRestDrawn ? shown : shown.slice(0, 24)).map((ficha) => (
            <FichaCard key={ficha.id} node={ficha} unsorted={!template} lore={lore} />
          ))}
        </Grid>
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
