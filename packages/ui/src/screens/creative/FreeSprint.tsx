/*
 * Runs a timed writing session whose text can grow but not be taken back. FreeSprint holds the
 * duration and the round, and gives each round a new Sprint. Sprint passes every change to its
 * page object, which is saved on an interval, when the controller asks for it and on unmount. When
 * the time is over the text becomes read-only, and the author can save it, discard it or start
 * again.
 */
import { countWords } from "@marlevo/core";
import { Button, ToggleGroup } from "@marlevo/kit";
import { useEffect, useEffectEvent, useState } from "react";
import { t } from "../../i18n/t";
import { endBy } from "../../state/endBy";
import { createSprintPage } from "../../state/sprintPage";
import { useController } from "../../state/useProject";
import "./FreeSprint.css";
import { type Message, MessageLine, ToolScreen } from "./ToolScreen";

const DURATIONS = ["10", "15", "20"] as const;
const TICK_MS = 500;
/** A power cut costs no more than this. */
const SAVE_EVERY_MS = 2000;

/** Writing without a stop and without a way back, until the time is over. */
export function FreeSprint() {
  const [minutes, setMinutes] = useState<(typeof DURATIONS)[number]>("10");
  // Zero shows the start page. Any other number is the key of a Sprint, so counting up replaces
  // the running one with a fresh page, text and clock.
  const [round, setRound] = useState(0);
  const start = () => setRound(round + 1);

  return (
    <ToolScreen tool="sprint">
      {round > 0 ? (
        <Sprint key={round} durationMs={Number(minutes) * 60_000} onAgain={start} onDiscarded={() => setRound(0)} />
      ) : (
        <div className="mlv-sprint">
          <div className="mlv-sprint__start">
            <ToggleGroup
              joined
              label={t("creative.sprint.duration")}
              options={DURATIONS.map((value) => ({ value, text: t("creative.sprint.minutes", { count: value }) }))}
              value={minutes}
              onChange={setMinutes}
            />
            <Button kind="primary" onClick={start}>
              {t("creative.sprint.start")}
            </Button>
          </div>
          <div className="mlv-craft__ruled" />
        </div>
      )}
    </ToolScreen>
  );
}

interface SprintProps {
  readonly durationMs: number;
  readonly onAgain: () => void;
  readonly onDiscarded: () => void;
}

/** However it goes away, what was written is saved. */
function Sprint({ durationMs, onAgain, onDiscarded }: SprintProps) {
  const controller = useController();
  const { registerTextBox } = controller;
  // Made once for each mount and never replaced, so all saves of a round go to the same page.
  const [page] = useState(() => createSprintPage(controller));
  const [text, setText] = useState("");
  const [leftMs, setLeftMs] = useState(durationMs);
  const [isAsking, setIsAsking] = useState(false);
  const [message, setMessage] = useState<Message | null>(null);
  // Holds because the time left is cut off at exactly 0.
  const isDone = leftMs === 0;

  // Measures against Date.now rather than counting ticks, since intervals can come late. endBy may
  // move the end at each look, given the time of the look before.
  useEffect(() => {
    let lastLook = Date.now();
    let end = lastLook + durationMs;
    const clock = setInterval(() => {
      const now = Date.now();
      end = endBy(now, end, lastLook);
      lastLook = now;
      const left = Math.max(0, end - now);
      setLeftMs(left);
      if (left === 0) clearInterval(clock);
    }, TICK_MS);
    return () => clearInterval(clock);
  }, [durationMs]);

  // An effect event sees the latest isDone without being a dependency. As a dependency, the end of
  // the time would run the cleanup below and leave the page while it still shows.
  const onLeave = useEffectEvent(() => void (isDone ? page.save() : page.leave()));

  useEffect(() => {
    const saving = setInterval(() => void page.save(), SAVE_EVERY_MS);
    // Lets the controller have the text saved when it needs everything stored. The error tells the
    // caller of a failure that a false result would hide.
    const unregister = registerTextBox(async () => {
      if (!(await page.save())) throw new Error("The sprint could not be saved.");
    });
    // The interval and the registration end first, then the page is saved or left a last time.
    return () => {
      clearInterval(saving);
      unregister();
      onLeave();
    };
  }, [page, registerTextBox]);

  async function save(): Promise<void> {
    const isSaved = await page.save();
    const title = page.title();
    // A title is needed for the message; without one, or when saving failed, the line is emptied.
    setMessage(isSaved && title ? { kind: "status", text: t("creative.sprint.saved", { title }) } : null);
  }

  // Waits until the page is discarded before FreeSprint goes back to the start and unmounts this
  // Sprint.
  async function discard(): Promise<void> {
    await page.discard();
    onDiscarded();
  }

  return (
    <>
      <div className="mlv-sprint">
        <p className="mlv-sprint__clock">
          {isDone ? t("creative.sprint.done") : t("creative.sprint.left", { time: clock(leftMs) })}
          {" · "}
          {t("creative.sprint.words", { count: countWords(text) })}
        </p>
        <textarea
          ref={writeForwardOnly}
          rows={14}
          aria-label={t("creative.sprint.area")}
          spellCheck={false}
          readOnly={isDone}
          className="mlv-craft__ruled"
          value={text}
          onChange={({ currentTarget: { value } }) => {
            // The page gets the text in the event itself, so a save does not have to wait for a
            // render.
            page.write(value);
            setText(value);
          }}
        />
      </div>
      {isDone && (
        <div className="mlv-craft__actions mlv-sprint__actions">
          {isAsking ? (
            <>
              <p>{t("creative.sprint.discardAsk")}</p>
              <Button onClick={() => void discard()}>{t("creative.sprint.discardYes")}</Button>
            </>
          ) : (
            <>
              <Button kind="primary" onClick={() => void save()}>
                {t("creative.sprint.save")}
              </Button>
              <Button onClick={() => setIsAsking(true)}>{t("creative.sprint.discard")}</Button>
              <Button onClick={onAgain}>{t("creative.sprint.again")}</Button>
            </>
          )}
        </div>
      )}
      <MessageLine message={message} />
    </>
  );
}

/** Takes the keyboard at once, and refuses whatever would take back something written. */
function writeForwardOnly(area: HTMLTextAreaElement) {
  const refuse = (event: InputEvent) => {
    // Input types such as deleteContentBackward, deleteByCut and historyUndo match and are
    // stopped. Other input goes behind the selection: with all of "el horno" selected, typing "
    // no" gives "el horno no". During a composition the selection is left alone, as moving it
    // would disturb the unfinished character.
    if (/^(delete|history)/.test(event.inputType)) event.preventDefault();
    else if (!event.isComposing) goBehindSelection();
  };
  const goBehindSelection = () => area.setSelectionRange(area.selectionEnd, area.selectionEnd);
  area.focus();
  area.addEventListener("beforeinput", refuse);
  area.addEventListener("compositionstart", goBehindSelection); // an accent takes the place of a selection before that
  return () => {
    area.removeEventListener("beforeinput", refuse);
    area.removeEventListener("compositionstart", goBehindSelection);
  };
}

/** "9:05" */
function clock(ms: number): string {
  // Rounds up, so 0:00 does not show while time is left: 544,001 ms are 545 seconds and read
  // "9:05", and 1 ms reads "0:01".
  const seconds = Math.ceil(ms / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}
