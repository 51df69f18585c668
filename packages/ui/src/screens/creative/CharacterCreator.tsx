/*
 * Draws a character slot by slot and turns it into a ficha. Three pieces of state move together:
 * the draft holds what the inputs show, locked says which slots a new draw must spare, and chosen
 * carries the locked values over to the next time the screen is mounted. Inputs, locks and single
 * draws all go through fill, which keeps draft and chosen in step. After a ficha was created,
 * chosen is emptied while the draft stays on screen.
 */
import {
  CHARACTER_SLOTS,
  type CharacterSlot,
  characterFields,
  cleanLine,
  NAME_TONES,
  type NameTone,
  rollCharacter,
  rollCharacterSlot,
} from "@marlevo/core";
import { Button, Checkbox, IconButton, ToggleGroup } from "@marlevo/kit";
import { useId, useState } from "react";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { useUnsentTexts } from "../../state/useUnsentTexts";
import { useWorkspace } from "../../state/workspace";
import "./CharacterCreator.css";
import { type Message, MessageLine, ToolScreen } from "./ToolScreen";

/**
 * Sets the order on screen. The ids and slots also form translation keys, and a slot that stands
 * in no group gets no input.
 */
const GROUPS = [
  { id: "identity", slots: ["name", "age", "role"] },
  { id: "look", slots: ["build", "hair", "eyes", "mark"] },
  { id: "inside", slots: ["voice", "trait", "flaw"] },
  { id: "story", slots: ["want", "fear", "secret", "skill", "past", "bond"] },
] as const;

/** Proposes a whole character. The author keeps, changes or draws again what they like, and makes a ficha of it. */
export function CharacterCreator() {
  const { createFicha } = useController();
  const { setLoreSection, setMode } = useWorkspace();
  const [tone, setTone] = useState<NameTone>("common");
  /** What the author typed or fixed. After a look elsewhere it is there again, and fixed. */
  const [chosen, setChosen] = useUnsentTexts("character");
  // Draws around the chosen values, so what was fixed before the screen was left comes back and
  // the other slots are new.
  const [draft, setDraft] = useState(() => rollCharacter(Math.random, chosen));
  // Looks for the key and not for a value, so a slot that was fixed while empty counts as locked
  // too.
  const [locked, setLocked] = useState(() => CHARACTER_SLOTS.filter((slot) => slot in chosen));
  const [isForGlossary, setIsForGlossary] = useState(true);
  const [isBusy, setIsBusy] = useState(false);
  const [isCreated, setIsCreated] = useState(false);
  const [message, setMessage] = useState<Message | null>(null);

  // Puts a value into the draft and either records it in chosen or takes it out there. It builds
  // on the draft of the current render, so two calls in one event would lose the first change.
  function fill(slot: CharacterSlot, value: string, isChosen: boolean): void {
    setDraft({ ...draft, [slot]: value });
    // Leaves the slot out of the copy. With name and age chosen, fill("age", "41", false) leaves
    // just the name in chosen, while the draft shows 41.
    const { [slot]: _before, ...others } = chosen;
    setChosen(isChosen ? { ...others, [slot]: value } : others);
  }

  function chooseTone(next: NameTone): void {
    setTone(next);
    // Takes next and not tone, since the state still holds the old tone until the next render. A
    // locked name outlives the change of tone.
    if (!locked.includes("name")) fill("name", rollCharacterSlot("name", Math.random, next), false);
  }

  // Draws the slots that are not locked, and takes back the message and the button to the
  // characters, which belonged to the draft before.
  function rollAll(): void {
    // Takes the values from the draft: with "name" and "fear" locked, kept has those two keys. It
    // also becomes chosen, so both hold the same slots.
    const kept = Object.fromEntries(locked.map((slot) => [slot, draft[slot]]));
    setDraft(rollCharacter(Math.random, kept, tone));
    setChosen(kept);
    setIsCreated(false);
    setMessage(null);
  }

  // Makes the ficha from the draft. An empty name or a null id ends in an alert and leaves chosen
  // alone, so the author can try again with nothing lost.
  async function create(): Promise<void> {
    const name = cleanLine(draft.name);
    // The cleaned name is checked, so one that cleanLine reduces to nothing is refused before
    // anything is created.
    if (name === "") return setMessage({ kind: "alert", text: t("creative.character.needName") });
    // Disables the button while the ficha is being made, so a second click cannot make another.
    setIsBusy(true);
    const id = await createFicha("character", name, {
      glossary: isForGlossary,
      values: characterFields(draft),
      staysInScene: true,
    });
    setIsBusy(false);
    if (id === null) return setMessage({ kind: "alert", text: t("creative.character.failed") });
    // From here on the character is no longer unsent: the next mount draws a new one. The draft
    // and its locks stay until then.
    setChosen({});
    setIsCreated(true);
    setMessage({ kind: "status", text: t("creative.character.created", { name }) });
  }

  function openCharacters(): void {
    setLoreSection("characters");
    setMode("lore");
  }

  return (
    <ToolScreen tool="character">
      <div className="mlv-character__tone">
        <span className="mlv-label" aria-hidden="true">
          {t("creative.character.tone")}
        </span>
        <ToggleGroup
          label={t("creative.character.tone")}
          options={NAME_TONES.map((value) => ({ value, text: t(`creative.character.tones.${value}`) }))}
          value={tone}
          onChange={chooseTone}
        />
      </div>
      <div className="mlv-character">
        {GROUPS.map(({ id, slots }) => (
          <section key={id} aria-label={t(`creative.character.groups.${id}`)}>
            <h2 className="mlv-heading">{t(`creative.character.groups.${id}`)}</h2>
            {slots.map((slot) => (
              <Slot
                key={slot}
                slot={slot}
                value={draft[slot]}
                onChange={(value) => {
                  setLocked([...new Set([...locked, slot])]); // what was typed is never thrown away
                  fill(slot, value, true);
                }}
                onRoll={() =>
                  fill(slot, rollCharacterSlot(slot, Math.random, tone, draft[slot]), locked.includes(slot))
                }
                isLocked={locked.includes(slot)}
                onLock={(isLocked) => {
                  // Goes through all slots in their fixed order: this one follows the checkbox,
                  // the others keep their state.
                  setLocked(CHARACTER_SLOTS.filter((other) => (other === slot ? isLocked : locked.includes(other))));
                  // The value stays the same; the call is there for chosen, which gains the slot
                  // on locking and loses it on unlocking.
                  fill(slot, draft[slot], isLocked);
                }}
              />
            ))}
          </section>
        ))}
      </div>
      <footer className="mlv-character__foot">
        <Checkbox label={t("creative.character.glossary")} checked={isForGlossary} onChange={setIsForGlossary} />
        <div className="mlv-craft__actions">
          <Button onClick={rollAll}>{t("creative.character.rollAll")}</Button>
          <Button kind="primary" disabled={isBusy} onClick={() => void create()}>
            {t("creative.character.create")}
          </Button>
          {isCreated && (
            <Button kind="quiet" onClick={openCharacters}>
              {t("creative.character.open")}
            </Button>
          )}
        </div>
        <MessageLine message={message} />
      </footer>
    </ToolScreen>
  );
}

/**
 * Slot keeps no state of its own: value and lock come from CharacterCreator, and the callbacks ask
 * it for a change.
 */
interface SlotProps {
  readonly slot: CharacterSlot;
  readonly value: string;
  /**
   * Typing also locks the slot.
   */
  readonly onChange: (value: string) => void;
  /**
   * Works on a locked slot too. The lock holds against rollAll and a change of tone, not against
   * the slot's own button, and the new value is then the fixed one.
   */
  readonly onRoll: () => void;
  readonly isLocked: boolean;
  readonly onLock: (isLocked: boolean) => void;
}

function Slot({ slot, value, onChange, onRoll, isLocked, onLock }: SlotProps) {
  const id = useId();
  const name = t(`creative.character.slots.${slot}`);
  // In lower case because the name stands inside a sentence there, as in "Fijar miedo".
  const named = { slot: name.toLowerCase() };
  return (
    <div className="mlv-character__slot">
      <label htmlFor={id} className="mlv-label">
        {name}
      </label>
      <input
        id={id}
        maxLength={200}
        title={value}
        className="mlv-own"
        value={value}
        onChange={(event) => onChange(event.currentTarget.value)}
      />
      <IconButton
        aria-label={t("creative.character.another", named)}
        hint={t("creative.character.another", named)}
        onClick={onRoll}
      >
        {t("creative.character.anotherShort")}
      </IconButton>
      <Checkbox
        label={t("creative.character.lockShort")}
        aria-label={t("creative.character.lock", named)}
        checked={isLocked}
        onChange={onLock}
      />
    </div>
  );
}
