import { cleanSeriesName, type RecentProject } from "@marlevo/core";
import { useState } from "react";
import { Button } from "../../components/base/Button";
import { RenameInput } from "../../components/RenameInput";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { RecentRow } from "./RecentRow";

export interface SeriesSectionProps {
  readonly name: string;
  readonly projects: readonly RecentProject[];
  readonly seriesNames: readonly string[];
}

export function SeriesSection({ name, projects, seriesNames }: SeriesSectionProps) {
  const { renameSeries } = useController();
  const [isRenaming, setIsRenaming] = useState(false);

  function finish(typed: string | null): void {
    setIsRenaming(false);
    const newName = cleanSeriesName(typed ?? "");
    if (newName !== "" && newName !== name) void renameSeries(name, newName);
  }

  return (
    <section aria-label={t("series.section", { name })} className="mlv-series">
      <div className="mlv-series__head">
        {isRenaming ? (
          <RenameInput label={t("series.renameLabel", { name })} initial={name} maxLength={60} onDone={finish} />
        ) : (
          <>
            <h3 className="mlv-cut" title={name}>
              {name}
            </h3>
            <Button kind="link" aria-label={t("series.renameNamed", { name })} onClick={() => setIsRenaming(true)}>
              {t("series.rename")}
            </Button>
          </>
        )}
      </div>
      <ul>
        {projects.map((project, index) => (
          <RecentRow
            key={project.path}
            project={project}
            series={name}
            seriesNames={seriesNames}
            position={{ index, count: projects.length }}
          />
        ))}
      </ul>
    </section>
  );
}
