/*
 * Draws a story prompt of four pieces, partly from the author's own lore. worldPool gathers the
 * usable titles from the binder, rollTrigger mixes them with the built-in banks, and
 * triggerSentence writes the result out. Passing an earlier trigger as locked keeps its pieces and
 * spends no numbers on them.
 */
import type { Binder } from "../binder/binderNode";
import { fichasOfKind } from "../lore/fichas";
import { cleanLine } from "../text/cleanLine";
import { pick, type Random } from "./pick";
import { BANKS } from "./triggerBanks";

/**
 * Slots are rolled in this order, so it decides which number goes to which piece.
 */
export const TRIGGER_SLOTS = ["character", "place", "object", "conflict"] as const;
export type TriggerSlot = (typeof TRIGGER_SLOTS)[number];

export interface TriggerPick {
  readonly text: string;
  /** "world": the title of one of the author's own fichas. */
  readonly source: "world" | "bank";
}

/** Four pieces from which a story may start. */
export type Trigger = Readonly<Record<TriggerSlot, TriggerPick>>;

/** The author's own fichas, by their titles. */
export type WorldPool = Readonly<Record<"character" | "place" | "object", readonly string[]>>;

export function worldPool(binder: Binder): WorldPool {
  const titles = (kind: keyof WorldPool) =>
    fichasOfKind(binder, kind)
      .map((ficha) => cleanLine(ficha.title))
      .filter((title) => title !== "");
  return { character: titles("character"), place: titles("place"), object: titles("object") };
}

/** A locked slot keeps what it has. */
export function rollTrigger(random: Random, locked: Partial<Trigger> = {}, world: Partial<WorldPool> = {}): Trigger {
  const rollSlot = (slot: TriggerSlot): TriggerPick => {
    // Conflicts have no fichas to come from, so theirs is always the empty list and the bank
    // answers.
    const own = (slot !== "conflict" && world[slot]) || [];
    // The length is tested first, so a slot without titles of its own spends no number on the
    // choice; otherwise it is an even chance.
    const isOwn = own.length > 0 && random() < 0.5;
    return isOwn ? { text: pick(own, random), source: "world" } : { text: pick(BANKS[slot], random), source: "bank" };
  };
  const picks = TRIGGER_SLOTS.map((slot) => [slot, locked[slot] ?? rollSlot(slot)]);
  return Object.fromEntries(picks);
}

export function triggerSentence({ character, place, object, conflict }: Trigger): string {
  return `Personaje: ${character.text}. Lugar: ${place.text}. Objeto: ${object.text}. Conflicto: ${conflict.text}.`;
}
