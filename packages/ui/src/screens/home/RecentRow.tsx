import { cleanSeriesName, type RecentProject } from "@marlevo/core";
import { type FormEvent, useState } from "react";
import { IconButton } from "../../components/base/IconButton";
import { Select } from "../../components/base/Select";
import { TextInput } from "../../components/base/TextInput";
import { closeOnEscape } from "../../components/focus/escape";
import { CloseIcon, DownIcon, UpIcon } from "../../components/icons/icons";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

export interface RecentRowProps {
  readonly project: RecentProject;
  readonly seriesNames: readonly string[];
  /** Its series, as the list writes the name. */
  readonly series?: string;
  /** Its place among the books of the series. */
  readonly position?: { readonly index: number; readonly count: number };
}

export function RecentRow({ project: { path, title }, series, seriesNames, position }: RecentRowProps) {
  const { openRecent, moveInSeries, duplicateProject, archiveProject, removeRecent } = useController();
  const busy = useProject((state) => state.busy);
  return (
    <li data-path={path} className="mlv-recent">
      <button type="button" className="mlv-recent__name" disabled={busy} onClick={() => void openRecent(path)}>
        <b className="mlv-name mlv-cut" title={title}>
          {title}
        </b>
        <span className="mlv-small mlv-cut" title={path}>
          {path}
        </span>
      </button>
      <SeriesChooser path={path} title={title} series={series} seriesNames={seriesNames} />
      {position && (
        <>
          <IconButton
            icon={<UpIcon />}
            label={t("series.up", { title })}
            disabled={position.index === 0}
            onClick={() => void moveInSeries(path, -1)}
          />
          <IconButton
            icon={<DownIcon />}
            label={t("series.down", { title })}
            disabled={position.index === position.count - 1}
            onClick={() => void moveInSeries(path, 1)}
          />
        </>
      )}
      <IconButton
        aria-label={t("home.duplicateNamed", { title })}
        disabled={busy}
        onClick={() => void duplicateProject(path)}
      >
        {t("home.duplicate")}
      </IconButton>
      <IconButton aria-label={t("home.archiveNamed", { title })} onClick={() => void archiveProject(path, true)}>
        {t("home.archive")}
      </IconButton>
      <IconButton
        icon={<CloseIcon />}
        label={t("home.removeNamed", { title })}
        title={t("home.remove")}
        onClick={() => void removeRecent(path)}
      />
    </li>
  );
}

interface SeriesChooserProps {
  readonly path: string;
  readonly title: string;
  readonly series: string | undefined;
  readonly seriesNames: readonly string[];
}

const NO_SERIES = -1;
const NEW_SERIES = -2;

function SeriesChooser({ path, title, series, seriesNames }: SeriesChooserProps) {
  const { setSeries } = useController();
  const [step, setStep] = useState<"choosing" | "naming" | "named">("choosing");

  if (step === "naming") {
    return <SeriesNaming path={path} title={title} onDone={() => setStep("named")} />;
  }
  return (
    <Select
      quiet
      autoFocus={step === "named"} // it takes the keyboard back from the field
      className="mlv-recent__series"
      label={t("series.of", { title })}
      value={series === undefined ? NO_SERIES : seriesNames.indexOf(series)}
      options={[
        { value: NO_SERIES, text: t("series.none") },
        ...seriesNames.map((text, value) => ({ value, text })),
        { value: NEW_SERIES, text: t("series.new") },
      ]}
      onChange={(chosen) => {
        if (chosen === NEW_SERIES) setStep("naming");
        else void setSeries(path, seriesNames[chosen] ?? null);
      }}
    />
  );
}

function SeriesNaming({ path, title, onDone }: { path: string; title: string; onDone: () => void }) {
  const { setSeries } = useController();
  const [typed, setTyped] = useState("");

  function create(event: FormEvent): void {
    event.preventDefault();
    onDone();
    const name = cleanSeriesName(typed);
    if (name !== "") void setSeries(path, name);
  }

  return (
    <form className="mlv-recent__naming" onSubmit={create} onKeyDown={closeOnEscape(onDone)}>
      <TextInput
        own
        autoFocus
        aria-label={t("series.nameOf", { title })}
        placeholder={t("series.namePlaceholder")}
        maxLength={60}
        value={typed}
        onChange={(event) => setTyped(event.currentTarget.value)}
      />
      <IconButton type="submit">{t("series.create")}</IconButton>
    </form>
  );
}
