/*
 * Lists the reactions to each chapter, with counts and then the notes, in the order in which they
 * are handed over. It keeps no state and changes nothing.
 */
import type { MiradelaChapterPulse } from "@marlevo/core";
import { t } from "../../i18n/t";

/** What readers felt and wrote, chapter by chapter. */
export function PulseTab({ pulse }: { readonly pulse: readonly MiradelaChapterPulse[] }) {
  if (pulse.length === 0) return <p className="mlv-to-come mlv-showcase">{t("miradela.noPulse")}</p>;
  // `paragraphIndex` counts from 0 and is shown from 1, so index 0 reads as paragraph 1. A chapter
  // without notes still shows its counts.
  return (
    <ul className="mlv-pulse">
      {pulse.map(({ chapterId, chapterTitle, counts, notes }) => (
        <li key={chapterId}>
          <h3 className="mlv-name mlv-name--large">{chapterTitle}</h3>
          <p>{t("miradela.counts", counts)}</p>
          {notes.length > 0 && (
            <ul>
              {notes.map(({ id, readerName, paragraphIndex, comment }) => (
                <li key={id}>
                  <p className="mlv-small">
                    <b>{readerName}</b> {t("miradela.noteAt", { place: paragraphIndex + 1 })}
                  </p>
                  <p className="mlv-own">{t("miradela.note", { comment })}</p>
                </li>
              ))}
            </ul>
          )}
        </li>
      ))}
    </ul>
  );
}
