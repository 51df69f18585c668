import type { Board } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import { readRecentMaps } from "../../../state/recentMaps";
import { useProject } from "../../../state/useProject";

export interface RecentMapsProps {
  readonly maps: readonly Board[];
  readonly onOpen: (id: string) => void;
}

/** The way back to the drawn maps that were opened last. */
export function RecentMaps({ maps, onOpen }: RecentMapsProps) {
  const projectId = useProject((state) => state.manifest?.id) ?? "";
  const recent = readRecentMaps(projectId).flatMap((id) => maps.find((map) => map.id === id) ?? []);
  if (recent.length === 0) return null;
  return (
    <section aria-label={t("maps.recentTitle")} className="mlv-boards__recent">
      <h2 className="mlv-heading">{t("maps.recentTitle")}</h2>
      {recent.map(({ id, name }) => (
        <Button key={id} kind="link" onClick={() => onOpen(id)}>
          {name}
        </Button>
      ))}
    </section>
  );
}
