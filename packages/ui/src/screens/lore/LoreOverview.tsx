import { allFichas, type Binder, type BoardHit, countFichas, formatCount } from "@marlevo/core";
import { LineButton, Screen, ScreenHead } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { ExportFichas } from "./ExportFichas";
import { LoreSearch } from "./LoreSearch";
import type { LoreSection } from "./loreSections";

export interface LoreOverviewProps {
  readonly sections: readonly LoreSection[];
  readonly onChoose: (section: string) => void;
  readonly onOpenBoard: (found: BoardHit) => void;
}

const NOTHING: Binder = [];

/** How much there is of everything, and one search through it all. */
export function LoreOverview({ sections, onChoose, onOpenBoard }: LoreOverviewProps) {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  return (
    <Screen aria-label={t("lore.title")}>
      <ScreenHead title={t("lore.title")} hint={t("lore.intro")}>
        <ExportFichas name={t("lore.title")} fichas={allFichas(binder)} />
      </ScreenHead>
      <ul aria-label={t("lore.kindsList")} className="mlv-lore__kinds">
        {sections.map(
          ({ id, name, shows }) =>
            shows.page === "fichas" &&
            shows.kind !== "unsorted" && (
              <li key={id}>
                <LineButton onClick={() => onChoose(id)}>
                  <span className="mlv-cut">{name}</span>
                  <span className="mlv-small">{formatCount(countFichas(binder, shows.kind))}</span>
                </LineButton>
              </li>
            ),
        )}
      </ul>
      <LoreSearch sections={sections} onOpenBoard={onOpenBoard} />
    </Screen>
  );
}
