/*
 * A button for the status bar names the sound that plays, and its popover holds the panel where
 * sound, volume and playback are set. Both read useAmbient and keep no state of their own: a
 * choice goes out through select, setVolume or toggle, and the new values come back through the
 * same hook.
 */
import { Button, Field, Popover, Radio, SilenceIcon, Slider, SoundIcon } from "@marlevo/kit";
import { useId } from "react";
import { AMBIENT_SOUNDS, findSound } from "../../audio/ambientSounds";
import { t } from "../../i18n/t";
import { useAmbient } from "../../state/ambient";
import "./AmbientSoundControl.css";

/** The sound in the status bar. */
export function AmbientSoundControl() {
  const { soundId, playing } = useAmbient();
  // The idle text also stands in when a sound plays but its id is not found, since the missing
  // name falls through the || too.
  const text = (playing && findSound(soundId)?.name) || t("ambient.idle");
  return (
    <Popover
      icon={playing ? <SoundIcon /> : <SilenceIcon />}
      label={t("ambient.button")}
      hint={t("ambient.button")}
      text={text}
      aria-pressed={playing}
      className="mlv-ambient"
    >
      <Panel />
    </Popover>
  );
}

function Panel() {
  const { soundId, volume, playing, error, select, setVolume, toggle } = useAmbient();
  // One generated name ties the radios into a single group for the browser, apart from other
  // radios on the page.
  const name = useId();
  return (
    <>
      <Field label={t("ambient.sound")} group role="radiogroup">
        <div className="mlv-ambient__sounds">
          {AMBIENT_SOUNDS.map((sound) => (
            <Radio
              key={sound.id}
              name={name}
              label={sound.name}
              checked={sound.id === soundId}
              onChange={() => select(sound.id)}
            />
          ))}
        </div>
      </Field>
      <Slider
        label={`${t("ambient.volume")}: ${Math.round(volume * 100)} %`}
        aria-label={t("ambient.volume")}
        value={volume}
        min={0}
        max={1}
        step={0.05}
        onChange={setVolume}
      />
      <div>
        <Button onClick={() => void toggle()}>{t(playing ? "ambient.stop" : "ambient.play")}</Button>
      </div>
      {error && <p role="alert">{error}</p>}
      <p className="mlv-small">{t("ambient.hint")}</p>
    </>
  );
}
