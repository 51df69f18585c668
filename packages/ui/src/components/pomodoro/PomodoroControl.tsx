/*
 * Shows the timer in a button and lets it be run and set up in a popover. All of it reads the one
 * pomodoro store: the button derives its text from it, Panel calls its actions, and NumberField
 * edits one setting at a time. The only state held here is the text being typed into a number
 * field, which lasts until the field loses the focus.
 */
import { Button, Checkbox, ClockIcon, Field, Popover, TextInput } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import {
  formatRemaining,
  POMODORO_LIMITS,
  type PomodoroNumber,
  phaseMinutes,
  turnsOn,
  usePomodoro,
} from "../../state/pomodoro";
import "./PomodoroControl.css";

/** The clock in the status bar. */
export function PomodoroControl() {
  const { phase, endsAt, leftMs, now } = usePomodoro();
  const name = t(`pomodoro.phases.${phase}`);

  // Two fields tell three states apart: endsAt is set while a turn runs, leftMs alone while it is
  // paused, and neither when idle. So endsAt has to be asked first.
  let text = t("pomodoro.idle");
  // The time left is measured from the store's `now`, not from the system clock, so the text moves
  // on when the store does. With endsAt at 90000 and now at 30000, 60000 ms are left.
  if (endsAt !== null) text = `${name} ${formatRemaining(endsAt - now)}`;
  else if (leftMs !== null) text = `${name} ${formatRemaining(leftMs)} · ${t("pomodoro.paused")}`;

  return (
    <Popover icon={<ClockIcon />} label={t("pomodoro.button")} hint={t("pomodoro.button")} text={text}>
      {(close) => <Panel onStart={close} />}
    </Popover>
  );
}

function Panel({ onStart }: { readonly onStart: () => void }) {
  const { settings, phase, done, today, endsAt, leftMs, start, pause, skip, reset, setAuto } = usePomodoro();

  return (
    <>
      <div role="status">
        <p className="mlv-heading">
          {t("pomodoro.now", { phase: t(`pomodoro.phases.${phase}`), minutes: phaseMinutes(phase, settings) })}
        </p>
        <p className="mlv-small">
          {t("pomodoro.progress", { done, cycles: settings.cycles, today: turnsOn(today, Date.now()) })}
        </p>
      </div>
      <div className="mlv-pomodoro__actions">
        {endsAt !== null ? (
          <Button onClick={() => pause()}>{t("pomodoro.pause")}</Button>
        ) : (
          <Button
            onClick={() => {
              // Starting and resuming are the same call, and only the label differs. The popover
              // closes afterwards, while pausing, skipping and resetting leave it open.
              start();
              onStart();
            }}
          >
            {t(leftMs === null ? "pomodoro.start" : "pomodoro.resume")}
          </Button>
        )}
        <Button kind="quiet" onClick={skip}>
          {t("pomodoro.skip")}
        </Button>
        <Button kind="quiet" onClick={reset}>
          {t("pomodoro.reset")}
        </Button>
      </div>
      <div className="mlv-pomodoro__fields">
        <NumberField name="work" label={t("pomodoro.workMinutes")} />
        <NumberField name="short" label={t("pomodoro.shortMinutes")} />
        <NumberField name="long" label={t("pomodoro.longMinutes")} />
        <NumberField name="cycles" label={t("pomodoro.cycles")} />
      </div>
      <Checkbox label={t("pomodoro.auto")} checked={settings.auto} onChange={setAuto} />
      <p className="mlv-small">{t("pomodoro.hint")}</p>
    </>
  );
}

interface NumberFieldProps {
  /**
   * Picks the setting to edit as well as its limits, so the two cannot come apart.
   */
  readonly name: PomodoroNumber;
  readonly label: string;
}

/** Shows what is typed until it is left, and then what came of it. */
function NumberField({ name, label }: NumberFieldProps) {
  // Null means that nobody is typing and the stored number is shown. An empty string does count as
  // typed, hence `??` below and not `||`: a cleared field stays clear. With a minimum of 1, typing
  // "0" stores 1 but shows 0 until the field is left.
  const [typed, setTyped] = useState<string | null>(null);
  const stored = usePomodoro((state) => state.settings[name]);
  const { setSetting } = usePomodoro.getState();
  const [min, max] = POMODORO_LIMITS[name];

  return (
    <Field label={label}>
      <TextInput
        type="number"
        min={min}
        max={max}
        value={typed ?? stored}
        onChange={({ currentTarget: { value } }) => {
          setTyped(value);
          // A cleared field leaves the setting alone, because Number("") is 0 and would be stored
          // while the author is still between two numbers.
          if (value.trim() !== "") setSetting(name, Number(value));
        }}
        onBlur={() => setTyped(null)}
      />
    </Field>
  );
}
