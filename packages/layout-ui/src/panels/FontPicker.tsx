/*
 * A text field bound to a font family, with a filtered list of choices below it. Every keystroke
 * goes straight to onChange, so a family outside the list is accepted too; the list only helps to
 * find one. The keyboard focus stays in the input throughout: arrow keys move a mark through the
 * options, Enter takes the marked one, and leaving the field closes the list. While it is open,
 * the families it shows are also handed to onPreview.
 */
import { closeOnEscape, TextInput } from "@marlevo/kit";
import { fontFamilies, fontFamilyCss } from "@marlevo/layout-engine";
import { type KeyboardEvent, useEffect, useEffectEvent, useId, useState } from "react";
import "./FontPicker.css";
import { FONT_GROUPS, type FontChoice, type FontGroup } from "./fontChoices";

export interface FontPickerProps {
  /** The accessible name of the field and its list. */
  readonly label: string;
  /** Empty for none. */
  readonly value: string;
  readonly placeholder?: string | undefined;
  readonly choices: readonly FontChoice[];
  readonly groupLabels: Readonly<Record<FontGroup, string>>;
  /** Said when no choice is like what was typed. */
  readonly noMatch: string;
  /** Loads what the list needs to show these families in their own letters. */
  readonly onPreview?: ((families: readonly string[]) => void) | undefined;
  readonly onChange: (family: string) => void;
}

/** A field for any font family, with a list that shows those at hand in their own letters. */
export function FontPicker(props: FontPickerProps) {
  const { label, value, choices, groupLabels, noMatch, onPreview, onChange } = props;
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  // Set by typing and cleared by closing. Without it, opening the list on a chosen family would
  // show little but that family, for the value would act as a search.
  const [isFiltering, setIsFiltering] = useState(false);
  // An index into shown, or -1 while no option is marked.
  const [active, setActive] = useState(-1);

  const wanted = isFiltering ? value.trim().toLowerCase() : "";
  // Sorted by group first, so that the position in this array is also the order on screen. The
  // option ids, the mark and the arrow keys all count by it.
  const shown = FONT_GROUPS.flatMap((group) =>
    choices.filter((choice) => choice.group === group && choice.family.toLowerCase().includes(wanted)),
  );
  // The fonts behind the first one only stand in for it.
  const [family = "", placeholder] = [value, props.placeholder].map((list) => fontFamilies(list)[0]);
  usePreview(isOpen ? shown : NOTHING, onPreview);

  // What was typed stays, as onChange has had it already. The mark must go with the filter,
  // because its index counts in the filtered list.
  function close(): void {
    setIsOpen(false);
    setIsFiltering(false);
    setActive(-1);
  }

  function pick(choice: FontChoice): void {
    onChange(choice.family);
    close();
  }

  function onKeyDown(event: KeyboardEvent<HTMLInputElement>): void {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      event.preventDefault();
      // The first press on a closed list just opens it. After that the mark goes round: with 5
      // options, Down from -1 gives (-1 + 1 + 5) % 5 = 0, Up from -1 gives (0 - 1 + 5) % 5 = 4,
      // and Down from 4 gives 10 % 5 = 0.
      if (!isOpen) setIsOpen(true);
      else if (shown.length > 0) setActive((Math.max(active, step > 0 ? -1 : 0) + step + shown.length) % shown.length);
    } else if (isOpen && event.key === "Enter") {
      const choice = shown[active];
      // With nothing marked, Enter is left to whatever surrounds the field, and the typed text
      // stands.
      if (!choice) return;
      event.preventDefault();
      event.stopPropagation();
      pick(choice);
    } else if (isOpen) {
      closeOnEscape(close)(event);
    }
  }

  // Pressing the mouse on the list must not take the focus from the input: the blur would close
  // the list before the click reached an option.
  return (
    <div className="mlv-anchor mlv-font-picker">
      <TextInput
        role="combobox"
        aria-label={label}
        aria-autocomplete="list"
        aria-expanded={isOpen}
        aria-controls={isOpen ? id : undefined}
        aria-activedescendant={isOpen && active >= 0 ? `${id}-${active}` : undefined}
        autoComplete="off"
        spellCheck={false}
        maxLength={200}
        placeholder={placeholder}
        value={isFiltering ? value : family}
        onChange={({ target }) => {
          // Outside of typing the input shows only the first family of the value, so the edited
          // text replaces the whole value, with any families behind the first.
          onChange(target.value);
          setIsOpen(true);
          setIsFiltering(true);
          setActive(-1);
        }}
        onFocus={() => setIsOpen(true)}
        onClick={() => setIsOpen(true)}
        onBlur={close}
        onKeyDown={onKeyDown}
      />
      {isOpen && (
        <div
          id={id}
          role="listbox"
          aria-label={label}
          tabIndex={-1} // else the Tab key would stop at it, and it closes at that very moment
          className="mlv-floating mlv-floating--anchored mlv-fonts"
          onMouseDown={(press) => press.preventDefault()}
        >
          {shown.length === 0 && <p className="mlv-small mlv-fonts__none">{noMatch}</p>}
          {FONT_GROUPS.filter((group) => shown.some((choice) => choice.group === group)).map((group) => (
            // biome-ignore lint/a11y/useSemanticElements: options are no set of fields
            <div key={group} role="group" aria-label={groupLabels[group]}>
              <p aria-hidden="true" className="mlv-small mlv-fonts__group">
                {groupLabels[group]}
              </p>
              {shown.map(
                (choice, index) =>
                  choice.group === group && (
                    // biome-ignore lint/a11y/useFocusableInteractive: the keyboard stays in the field
                    // biome-ignore lint/a11y/useKeyWithClickEvents: the field hears the keys
                    <div
                      key={choice.family}
                      ref={index === active ? bringIntoSight : undefined}
                      id={`${id}-${index}`}
                      role="option"
                      aria-selected={choice.family === family}
                      data-active={index === active || undefined}
                      className="mlv-fonts__font mlv-cut"
                      style={{ fontFamily: fontFamilyCss(choice.family) }}
                      onMouseMove={() => setActive(index)}
                      onClick={() => pick(choice)}
                    >
                      {choice.family}
                    </div>
                  ),
              )}
            </div>
          ))}
        </div>
      )}
    </div>
  );
}

const NOTHING: readonly FontChoice[] = [];

/**
 * As a ref it gets the option that becomes marked, and null when the mark leaves it. An option
 * fully in view isn't scrolled, so the list doesn't shift under the mouse.
 */
function bringIntoSight(option: HTMLElement | null): void {
  option?.scrollIntoView({ block: "nearest" });
}

function usePreview(shown: readonly FontChoice[], onPreview: FontPickerProps["onPreview"]): void {
  const families = shown.map(({ family }) => family);
  const preview = useEffectEvent(() => onPreview?.(families));
  // The array is new at every render, but this string stays equal while the same families are
  // shown, so the effect runs only when they change. It is empty for a closed list, and then
  // nothing is asked for.
  const names = families.join("|");
  useEffect(() => {
    if (names) preview();
  }, [names]);
}
