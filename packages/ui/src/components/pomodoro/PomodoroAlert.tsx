/*
 * Announces the end of a turn once no key has been pressed for a second. The `alerting` phase in
 * the store mounts WhenHandsRest, which waits and then shows Alert; dismissing clears that phase
 * and so takes both away.
 */
import { Button, Dialog } from "@marlevo/kit";
import { useEffect, useState } from "react";
import { t } from "../../i18n/t";
import { type PomodoroPhase, usePomodoro } from "../../state/pomodoro";

/** A pause this long comes with every sentence. */
const REST_MS = 1000;

/** Says that a turn has ended. It takes the keyboard, so whoever is typing finishes the phrase first. */
export function PomodoroAlert() {
  const ended = usePomodoro((state) => state.alerting);
  // The key starts a new wait when a different phase ends. Otherwise isResting would still be true
  // and the next dialog would open in the middle of a word.
  return ended && <WhenHandsRest key={ended} ended={ended} />;
}

function WhenHandsRest({ ended }: { readonly ended: PomodoroPhase }) {
  const [isResting, setIsResting] = useState(false);

  useEffect(() => {
    if (isResting) return;
    const show = () => setIsResting(true);
    let timer = setTimeout(show, REST_MS);
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(show, REST_MS);
    };
    // Listening in the capture phase on window sees a key even if an element further down stops
    // the event.
    window.addEventListener("keydown", wait, true);
    return () => {
      clearTimeout(timer);
      window.removeEventListener("keydown", wait, true);
    };
  }, [isResting]);

  return isResting && <Alert ended={ended} />;
}

function Alert({ ended }: { readonly ended: PomodoroPhase }) {
  // By now `phase` is the turn to come and `ended` the one that is over: after work the title
  // speaks of work and the button of the break.
  const { dismiss, start, phase, settings } = usePomodoro();
  const done = ended === "work" ? "workDone" : "breakDone";

  function startNext(): void {
    dismiss();
    if (!settings.auto) start();
  }

  return (
    <Dialog
      alert
      width={440}
      title={t(`pomodoro.${done}Title`)}
      onClose={() => dismiss()}
      actions={
        <>
          <Button kind="primary" onClick={startNext}>
            {t("pomodoro.startNext", { phase: t(`pomodoro.phases.${phase}`).toLowerCase() })}
          </Button>
          <Button onClick={() => dismiss()}>{t("pomodoro.later")}</Button>
        </>
      }
    >
      <p>{t(`pomodoro.${done}Text`)}</p>
    </Dialog>
  );
}
