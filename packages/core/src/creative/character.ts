/*
 * Rolls a fictional character from random picks and turns it into the texts of a lore sheet.
 * rollCharacter walks the slots in order and asks rollCharacterSlot for whatever is not locked;
 * that takes a phrase from a bank, or leaves names to rollName, which joins two parts. The
 * finished draft goes to characterFields, which cleans and groups it. Nothing is kept between
 * calls, and chance comes in only through the Random argument.
 */
import type { BibleField } from "../lore/bibleTemplates";
import { CHARACTER_BANKS } from "./characterBanks";
import { NAME_PARTS, type NameTone } from "./characterNames";
import { pick, pickAnother, type Random } from "./pick";

/**
 * The order is also the order of the draws, so moving a slot changes what a given run of numbers
 * yields.
 */
export const CHARACTER_SLOTS = [
  "name",
  "age",
  "role",
  "build",
  "hair",
  "eyes",
  "mark",
  "voice",
  "trait",
  "flaw",
  "want",
  "fear",
  "secret",
  "skill",
  "past",
  "bond",
] as const;
export type CharacterSlot = (typeof CHARACTER_SLOTS)[number];

export type CharacterDraft = Readonly<Record<CharacterSlot, string>>;

export function rollCharacter(
  random: Random,
  locked: Partial<CharacterDraft> = {},
  tone: NameTone = "common",
): CharacterDraft {
  // An author may have emptied a locked slot, and then it stays empty.
  const values = CHARACTER_SLOTS.map((slot) => [slot, locked[slot] ?? rollCharacterSlot(slot, random, tone)]);
  // The compiler does not check this result against CharacterDraft. It is complete because the map
  // above covers each slot.
  return Object.fromEntries(values);
}

/** Something else than the current value. */
export function rollCharacterSlot(
  slot: CharacterSlot,
  random: Random,
  tone: NameTone = "common",
  current?: string,
): string {
  if (slot === "name") return rollName(random, tone, current);
  return pickAnother(CHARACTER_BANKS[slot], random, (value) => value === current);
}

export function rollName(random: Random, tone: NameTone, current?: string): string {
  const { first, last } = NAME_PARTS[tone];
  const draw = () => `${pick(first, random)} ${pick(last, random)}`;
  // A repeat is simply drawn again, at two numbers a try. After five repeats the sixth name is
  // taken unchecked, since a Random stuck on one number would otherwise loop forever.
  for (let attempt = 0; attempt < 5; attempt++) {
    const name = draw();
    if (name !== current) return name;
  }
  return draw();
}

/** What the ficha of the character starts with, by the fields of its template. Empty values are left out. */
export function characterFields(draft: CharacterDraft): Readonly<Record<string, string>> {
  // Squeezes spaces and tabs but not line breaks inside a text: "gris \t claro" becomes "gris
  // claro".
  const clean = (slot: CharacterSlot) => draft[slot].replace(/[ \t]+/g, " ").trim();
  const look = LOOKS.map(([label, slot]) => [label, clean(slot)] as const)
    .filter(([, value]) => value !== "")
    .map(([label, value]) => `${label}: ${value}.`);
  const fields = {
    "Nombre completo": clean("name"),
    "Edad y fecha de nacimiento": clean("age"),
    "Ocupación o rol": clean("role"),
    Aspecto: look.join("\n"),
    "Voz y forma de hablar": clean("voice"),
    Personalidad: clean("trait"),
    Defectos: clean("flaw"),
    Motivación: clean("want"),
    Miedos: clean("fear"),
    Secreto: clean("secret"),
    Habilidades: clean("skill"),
    Historia: clean("past"),
    Relaciones: clean("bond"),
  } satisfies Partial<Record<BibleField, string>>;
  // With all four looks blank, the joined text is empty too, so Aspecto is dropped like any other
  // field.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== ""));
}

const LOOKS = [
  ["Complexión", "build"],
  ["Pelo", "hair"],
  ["Ojos", "eyes"],
  ["Rasgo distintivo", "mark"],
] as const;
