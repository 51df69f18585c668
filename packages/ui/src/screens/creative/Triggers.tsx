/*
 * Draws a trigger with one piece for each slot, lets the author lock pieces and draw the others
 * again, and saves the result as a sentence. The pieces can also come from the author's own
 * binder, and those are marked on screen. Locks and trigger are held here alone, so they are gone
 * once another tool is shown.
 */
import { rollTrigger, TRIGGER_SLOTS, type Trigger, type TriggerSlot, triggerSentence, worldPool } from "@marlevo/core";
import { Button, Checkbox } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { type Message, MessageLine, ToolScreen } from "./ToolScreen";
import "./Triggers.css";

/** Four pieces to start a story from. */
export function Triggers() {
  const { store, saveCreative } = useController();
  // Reads the binder from the store at the moment of the draw, without subscribing: a change in
  // the project counts from the next draw on and does not render this screen again. Without a
  // manifest the pool is built from an empty binder.
  const roll = (locked?: Partial<Trigger>) =>
    rollTrigger(Math.random, locked, worldPool(store.getState().manifest?.binder ?? []));
  const [trigger, setTrigger] = useState(() => roll());
  const [locked, setLocked] = useState<readonly TriggerSlot[]>([]);
  const [message, setMessage] = useState<Message | null>(null);

  function rollAgain(): void {
    // Hands over the locked pieces whole, with text and source, so a piece from the binder keeps
    // its mark. With nothing locked the object is empty and all slots are free.
    setTrigger(roll(Object.fromEntries(locked.map((slot) => [slot, trigger[slot]]))));
    setMessage(null);
  }

  async function save(): Promise<void> {
    // A null id means that nothing was saved. Trigger and locks stay in both cases, so the author
    // can save again or draw on.
    const id = await saveCreative("Disparadores", "Disparador", [triggerSentence(trigger)]);
    setMessage(
      id === null
        ? { kind: "alert", text: t("creative.triggers.failed") }
        : { kind: "status", text: t("creative.triggers.saved") },
    );
  }

  return (
    <ToolScreen tool="triggers">
      <ul className="mlv-triggers">
        {TRIGGER_SLOTS.map((slot) => {
          const name = t(`creative.triggers.slots.${slot}`);
          const { text, source } = trigger[slot];
          return (
            <li key={slot}>
              <b className="mlv-label">{name}</b>
              <p>
                {text}
                {source === "world" && <em> ({t("creative.triggers.mine")})</em>}
              </p>
              <Checkbox
                label={t("creative.triggers.lockShort")}
                aria-label={t("creative.triggers.lock", { slot: name.toLowerCase() })}
                checked={locked.includes(slot)}
                onChange={(isLocked) =>
                  setLocked(isLocked ? [...locked, slot] : locked.filter((other) => other !== slot))
                }
              />
            </li>
          );
        })}
      </ul>
      <div className="mlv-craft__actions">
        <Button kind="primary" onClick={rollAgain}>
          {t("creative.triggers.roll")}
        </Button>
        <Button onClick={() => void save()}>{t("creative.triggers.save")}</Button>
      </div>
      <MessageLine message={message} />
    </ToolScreen>
  );
}
