/*
 * Puts together the facts of the status bar from the project state, the save state and the day's
 * goal. A fact that does not apply is left as a falsy value and filtered out at the end, so the
 * order of the list is the order on the screen. Texts that change while one types go through
 * Steady, which is also given a wide text to keep room for.
 */
import { estimatePages, formatCount, makeLocator, resolveWritingSettings } from "@marlevo/core";
import { StatusBar } from "@marlevo/kit";
import { AmbientSoundControl } from "../../components/ambient/AmbientSoundControl";
import { PomodoroControl } from "../../components/pomodoro/PomodoroControl";
import { pagesLabel, wordsLabel } from "../../i18n/countTexts";
import { t } from "../../i18n/t";
import type { ProjectState } from "../../state/projectState";
import { useProject } from "../../state/useProject";
import { useSaveState } from "../../state/useSaveState";
import { useWordsToday } from "./useWordsToday";
import "./WriteStatus.css";

/** What the author may want to know at a glance, and never has to look at. */
export function WriteStatus() {
  const words = useProject((state) => state.words);
  const selected = useProject((state) => state.selectionWords);
  // Without a manifest the settings are resolved from undefined. The selector gives back just the
  // number, so other settings do not matter here.
  const wordsPerPage = useProject(({ manifest }) => resolveWritingSettings(manifest?.writing).wordsPerPage);
  const position = useProject(positionOf);
  const saveState = useSaveState();
  const today = useWordsToday();

  // Rounded down, so an estimate of 0.8 becomes 0 and the pages are left out. An estimate of 2.7
  // becomes 2, and with 300 words per page the widest label is made for 2.5 × 300 = 750 words. It
  // stays the same until the next full page, however many words are typed.
  const pages = Math.floor(estimatePages(words, wordsPerPage));
  const facts = [
    wordsLabel(words),
    pages > 0 && (
      <Steady
        key="pages"
        text={pagesLabel(words, wordsPerPage)}
        widest={pagesLabel((pages + 0.5) * wordsPerPage, wordsPerPage)}
      />
    ),
    today && t("goals.today", { words: formatCount(today.words), goal: formatCount(today.goal) }),
    selected > 0 && t("status.selected", { count: selected, value: selected }),
    position && (
      <span key="position" className="mlv-cut" title={position}>
        {position}
      </span>
    ),
    <Steady key="save" text={t(`save.${saveState}`)} widest={t("save.pending")} />,
  ];
  return (
    <StatusBar facts={facts.filter(Boolean)}>
      <AmbientSoundControl />
      <PomodoroControl />
    </StatusBar>
  );
}

/** The scene and its chapter. */
function positionOf({ manifest, editing }: ProjectState): string {
  // A text that the binder does not hold gives an empty position, which the bar leaves out.
  const place = editing && manifest && makeLocator(manifest.binder)(editing.nodeId);
  if (!place) return "";
  const scene = place.node.title;
  // The last entry is the nearest one above the scene: a path of three gives the third, a path of
  // one gives none.
  const chapter = place.path.length > 1 ? place.path.at(-1) : undefined; // the section of the book is no chapter
  return chapter === undefined ? scene : t("status.position", { scene, chapter });
}

interface SteadyProps {
  readonly text: string;
  /** Its room is kept, so that nothing beside it moves while one types. */
  readonly widest: string;
}

/**
 * The widest text is an attribute and not content, so it is there for the styles without being
 * part of what the bar says.
 */
function Steady({ text, widest }: SteadyProps) {
  return (
    <span className="mlv-steady" data-widest={widest}>
      {text}
    </span>
  );
}
