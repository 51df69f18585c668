/*
 * Checks the creative tools with scripted numbers in place of chance. Each roll gets a function
 * from chance, which replays a fixed list and counts the draws, so a test can pin both the result
 * and how many numbers it took. The word lists are tested as data, for length, repeats and
 * punctuation, and the saved texts against exact strings. Since results depend on the order of
 * draws, reordering slots or adding a draw breaks expectations here.
 */
import { describe, expect, test } from "vitest";
import { bibleTemplate } from "../lore/bibleTemplates";
import { CHALLENGES, pickChallenge } from "./challenges";
import { CHARACTER_SLOTS, characterFields, rollCharacter, rollCharacterSlot, rollName } from "./character";
import { CHARACTER_BANKS } from "./characterBanks";
import { NAME_PARTS, NAME_TONES } from "./characterNames";
import { ideaLine, sprintTitle, stuckSummary } from "./savedTexts";
import { TIPS } from "./tips";
import { rollTrigger, TRIGGER_SLOTS, triggerSentence } from "./trigger";
import { BANKS } from "./triggerBanks";

/** Gives these numbers one after the other, and tells how many were drawn. */
function chance(...numbers: number[]) {
  let drawn = 0;
  // Starts over when the list runs out, so chance(0) gives 0 forever. The counter lives in the
  // closure and belongs to this one function; a second call of chance starts from zero.
  return Object.assign(() => numbers[drawn++ % numbers.length] as number, { drawn: () => drawn });
}

describe("what the author reads", () => {
  const phrases = [...Object.values(BANKS), ...Object.values(CHARACTER_BANKS)].flat();
  // Runs tone by tone, first names before last names, which is the order of the six lengths
  // expected below.
  const nameLists = NAME_TONES.flatMap((tone) => [NAME_PARTS[tone].first, NAME_PARTS[tone].last]);

  test("has the sizes it is meant to have", () => {
    const sizesOf = (banks: object) => Object.values(banks).map((bank: readonly unknown[]) => bank.length);
    expect(sizesOf(BANKS)).toEqual([24, 20, 18, 16]);
    // Fifteen banks for sixteen slots, because the name is built from NAME_PARTS.
    expect(sizesOf(CHARACTER_BANKS)).toEqual([31, 32, ...Array(13).fill(30)]);
    expect(nameLists.map((names) => names.length)).toEqual([60, 40, 60, 30, 60, 30]);
    expect(CHALLENGES).toHaveLength(16);
    expect(TIPS.map(({ tips }) => tips.length)).toEqual([2, 2, 2, 2, 2, 3]);
  });

  test("never repeats itself, and leaves the full stop to the sentence around it", () => {
    // All phrases count as one list, so a phrase may not stand in two banks either. Each list of
    // names is checked by itself, and two tones may share a name.
    for (const list of [phrases, ...nameLists])
      expect(list.filter((text, place) => list.indexOf(text) < place)).toEqual([]);
    // triggerSentence and characterFields put a full stop after a phrase, and one of its own would
    // make two.
    expect(phrases.filter((text) => text !== text.trim() || /\.$/.test(text))).toEqual([]);
  });
});

describe("a trigger", () => {
  const world = { character: ["Oreste"], place: [], object: ["La campana"] };

  test("takes from the author's world by one number, and the thing by the next", () => {
    // Character: 0.2 is below 0.5, so the author's world is used, and 0.9 picks its only entry.
    // Place has no entries, so no number decides the source, and 0 picks the first phrase. Object:
    // 0.5 is not below 0.5, so 0.999 picks the last phrase of the bank. Conflict: 0.2 picks index
    // 3. That makes six draws.
    const random = chance(0.2, 0.9, 0, 0.5, 0.999, 0.2);
    expect(rollTrigger(random, {}, world)).toEqual({
      character: { text: "Oreste", source: "world" },
      place: { text: BANKS.place[0], source: "bank" },
      object: { text: BANKS.object.at(-1), source: "bank" },
      conflict: { text: BANKS.conflict[3], source: "bank" },
    });
    expect(random.drawn()).toBe(6);
  });

  test("draws nothing for what is locked", () => {
    // 1 lies just outside what a Random may give; pick holds the index at the last item, so this
    // also tries that limit.
    const random = chance(1);
    const first = rollTrigger(random, {}, world);
    const drawn = random.drawn();
    expect(rollTrigger(random, first, world)).toEqual(first);
    expect(random.drawn()).toBe(drawn);
    for (const slot of TRIGGER_SLOTS) expect(triggerSentence(first)).toContain(`: ${first[slot].text}.`);
  });
});

describe("a character", () => {
  test("keeps what is locked, even when it was emptied, and draws the rest anew", () => {
    // 0.1 leads to index 3 in a bank of 30, 31 or 32 phrases.
    const draft = rollCharacter(chance(0.1), { age: "", name: "Nerea" });
    expect(draft).toMatchObject({ age: "", name: "Nerea", role: CHARACTER_BANKS.role[3] });
  });

  test("never gets the value it is to replace", () => {
    for (const slot of CHARACTER_SLOTS) {
      const current = rollCharacterSlot(slot, chance(0));
      // In a bank the current phrase is taken out beforehand, so the first 0 already finds
      // another. For the name, 0 and 0 repeat the current one, and the second try, with 0 and 0.5,
      // gets a different last name.
      expect(rollCharacterSlot(slot, chance(0, 0, 0, 0.5), "common", current)).not.toBe(current);
    }
    const stubborn = chance(0);
    expect(rollName(stubborn, "old", rollName(chance(0), "old"))).toBe(rollName(chance(0), "old"));
    // Five tries and the final unchecked one, with two numbers each.
    expect(stubborn.drawn()).toBe(12);
  });

  test("fills fields that its ficha has, and leaves out what is empty", () => {
    const draft = { ...rollCharacter(chance(0.5)), build: " ", eyes: "", hair: "gris \t claro", mark: "una cicatriz" };
    const fields = characterFields(draft);
    expect(fields.Aspecto).toBe("Pelo: gris claro.\nRasgo distintivo: una cicatriz.");
    expect(bibleTemplate("character")?.fields).toEqual(expect.arrayContaining(Object.keys(fields)));
    expect(characterFields({ ...draft, hair: "", mark: "" })).not.toHaveProperty("Aspecto");
  });
});

test("another challenge is never the same one", () => {
  const [first] = CHALLENGES;
  expect(pickChallenge(chance(0))).toBe(first);
  expect(pickChallenge(chance(0), first?.id)).toBe(CHALLENGES[1]);
});

test("what the tools write into the project", () => {
  // Date counts months from 0, so 2 is March. Hour and minute have one digit each, to show the
  // padding.
  const morning = new Date(2025, 2, 3, 9, 5);
  expect(sprintTitle(morning)).toBe("Sprint 2025-03-03 09.05");
  expect(ideaLine(" Un faro\n\tsin luz ", morning)).toBe("2025-03-03 — Un faro sin luz");
  // The answers come out in the order of STUCK_QUESTIONS, whatever the order of the keys, and the
  // blank one leaves no trace.
  expect(stuckSummary({ stakes: "la voz\ny el oficio", wants: "  ", reader: "todo" })).toBe(
    "Arriesga: la voz y el oficio · El lector sabe: todo",
  );
  expect(stuckSummary({})).toBe("");
});
