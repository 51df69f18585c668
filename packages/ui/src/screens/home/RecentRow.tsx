/*
 * Draws one active book with its actions and the select that puts it into a series. The row hands
 * each press to the controller with the book's path and keeps no copy of the result; the new place
 * arrives as new props. SeriesChooser goes from idle to choosing at the first focus or pointer, to
 * naming when a new series is picked, and back to choosing when SeriesNaming ends. It doesn't
 * return to idle until the row is mounted again.
 */
import { cleanSeriesName, groupBySeries } from "@marlevo/core";
import { CloseIcon, closeOnEscape, DownIcon, IconButton, Select, TextInput, UpIcon } from "@marlevo/kit";
import { type FormEvent, memo, useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { activeOf } from "./activeOf";

/**
 * Without a series the row has no up and down buttons, so isFirst and isLast count only together
 * with one.
 */
export interface RecentRowProps {
  readonly path: string;
  readonly title: string;
  /** Its series, as the list writes the name. */
  readonly series?: string;
  /** Whether it is the first or the last book of the series. */
  readonly isFirst?: boolean;
  readonly isLast?: boolean;
}

/** Takes plain values, so that a change of one book does not draw the other two hundred again. */
export const RecentRow = memo(({ path, title, series, isFirst, isLast }: RecentRowProps) => {
  const { openRecent, moveInSeries, duplicateProject, archiveProject, removeRecent } = useController();
  // Switches off opening and duplicating while the project state is busy; moving, archiving and
  // removing stay available.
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
      <SeriesChooser path={path} title={title} series={series} />
      {series !== undefined && (
        <>
          <IconButton
            icon={<UpIcon />}
            label={t("series.up", { title })}
            disabled={isFirst}
            onClick={() => void moveInSeries(path, -1)}
          />
          <IconButton
            icon={<DownIcon />}
            label={t("series.down", { title })}
            disabled={isLast}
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
});

/**
 * Picked from the row's props, so the two can't drift apart when a type changes there.
 */
type SeriesChooserProps = Pick<RecentRowProps, "path" | "title" | "series">;

const NO_SERIES = "";
const NEW_SERIES = "\n"; // no name holds a line break

function SeriesChooser({ path, title, series }: SeriesChooserProps) {
  const { setSeries } = useController();
  const [step, setStep] = useState<"idle" | "choosing" | "naming">("idle");
  // An idle row selects null, which stays the same when recents change, so rows nobody has touched
  // aren't drawn again for the names.
  const recents = useProject((state) => (step === "idle" ? null : state.recents));
  // An idle select still needs its own series among the options, or its value would match none of
  // them.
  const current = series === undefined ? [] : [series];
  // Every name in every row would be most of the page, so a row gets them with the keyboard or the pointer.
  const names = recents ? groupBySeries(activeOf(recents)).series.map(({ name }) => name) : current;

  // Stands after the hooks, which must run in every step. Leaving the form goes to choosing, not
  // idle, because only then does the new select ask for the keyboard.
  if (step === "naming") return <SeriesNaming path={path} title={title} onDone={() => setStep("choosing")} />;
  return (
    <Select
      quiet
      autoFocus={step === "choosing"} // it takes the keyboard back from the field
      className="mlv-recent__series"
      label={t("series.of", { title })}
      value={series ?? NO_SERIES}
      options={[
        { value: NO_SERIES, text: t("series.none") },
        ...names.map((name) => ({ value: name, text: name })),
        { value: NEW_SERIES, text: t("series.new") },
      ]}
      onPointerEnter={() => setStep("choosing")}
      onFocus={() => setStep("choosing")}
      onChange={(chosen) => {
        // This value is a command and not a name, so it has to be caught before the branch that
        // stores the choice.
        if (chosen === NEW_SERIES) setStep("naming");
        else void setSeries(path, chosen || null);
      }}
    />
  );
}

/**
 * Keeps the typed name to itself until it is submitted; Escape calls onDone alone, so nothing is
 * stored.
 */
function SeriesNaming({ path, title, onDone }: { path: string; title: string; onDone: () => void }) {
  const { setSeries } = useController();
  const [typed, setTyped] = useState("");

  function create(event: FormEvent): void {
    event.preventDefault();
    // The field closes whatever was typed: a name with nothing left after cleaning ends like
    // Escape.
    onDone();
    // The home test types "  Las   dunas " and finds the series "Las dunas".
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
