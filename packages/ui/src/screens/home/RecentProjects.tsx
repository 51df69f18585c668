/*
 * Draws the recent projects in three parts: a section for each series, a plain list of the loose
 * books and a fold with the archived ones. No book stands in both the lists and the fold, because
 * activeOf drops those with the archived flag and ArchivedProjects keeps just them. Both
 * components read the same recents from the project state, so archiving or restoring a book moves
 * it as soon as that list changes.
 */
import { groupBySeries } from "@marlevo/core";
import { Button, Chevron, EmptyText } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { activeOf } from "./activeOf";
import { RecentRow } from "./RecentRow";
import { SeriesSection } from "./SeriesSection";

/** The books by their series, then those that stand alone, and the archived ones folded away. */
export function RecentProjects() {
  const recents = useProject((state) => state.recents);
  // Archived books go before the grouping, so a series whose books are all archived gets no
  // section, and the empty text can show above a fold that still holds books.
  const { series, loose } = groupBySeries(activeOf(recents));

  return (
    <>
      {series.length + loose.length === 0 && <EmptyText className="mlv-no-recents">{t("home.noRecent")}</EmptyText>}
      {series.map(({ name, members }) => (
        // Not by its name: a renamed series stays the same one, with the keyboard in it.
        <SeriesSection key={members.map(({ path }) => path).toSorted()[0]} name={name} projects={members} />
      ))}
      <ul>
        {loose.map(({ path, title }) => (
          <RecentRow key={path} path={path} title={title} />
        ))}
      </ul>
      <ArchivedProjects />
    </>
  );
}

function ArchivedProjects() {
  const { archiveProject } = useController();
  const recents = useProject((state) => state.recents);
  const [open, setOpen] = useState(false);
  const archived = recents.filter((project) => project.archived);
  // Comes after the hooks, so the fold remembers its state while nothing is drawn: open it,
  // restore the last book, archive another, and it appears open.
  if (archived.length === 0) return null;
  return (
    <section className="mlv-archived">
      <button type="button" aria-expanded={open} className="mlv-archived__fold" onClick={() => setOpen(!open)}>
        <Chevron open={open} />
        {t("home.archived", { count: archived.length })}
      </button>
      {open && (
        <>
          <p className="mlv-small">{t("home.archivedHint")}</p>
          <ul>
            {archived.map(({ path, title }) => (
              <li key={path} data-path={path} className="mlv-recent">
                <div className="mlv-recent__name">
                  <b className="mlv-name mlv-cut" title={title}>
                    {title}
                  </b>
                  <span className="mlv-small mlv-cut" title={path}>
                    {path}
                  </span>
                </div>
                <Button
                  kind="link"
                  aria-label={t("home.restoreNamed", { title })}
                  onClick={() => void archiveProject(path, false)}
                >
                  {t("home.restore")}
                </Button>
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  );
}
