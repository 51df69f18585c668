/*
 * Lets disasters loose on one book, round after round, and keeps accounts of its words. In each
 * round the author opens a place, writes unique words there, and is struck by an entry of
 * DISASTERS. Words wait in unsaved until the app shows them as saved and then move to owed, which
 * is carried through the later rounds. At the end of a round the book is read from the disk: an
 * owed word must be there, and none may stand twice unless a conflict copy explains it.
 */
import { cpSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { dice } from "@marlevo/core";
import { expect } from "vitest";
import { canMount, mount } from "../src/main/files/smallDisk.fixture";
import type { Author } from "./author";
import { readBook, readScenes, wordsIn } from "./storm/book";
import { DISASTERS, DISK_BYTES } from "./storm/disasters";
import { isSaved, PLACES } from "./storm/places";
import { story } from "./story";

/** `node scripts/storm.mjs` lets long ones loose. */
const SEED = Number(process.env.STORM_SEED ?? 1);
/**
 * At 0, each disaster strikes once, in the order of the table. Any other number sets how many
 * rounds are rolled.
 */
const ROUNDS = Number(process.env.STORM_ROUNDS ?? 0);

story(
  "no storm takes a word that was shown as saved, or leaves one twice",
  { timeout: (ROUNDS || DISASTERS.length) * 60_000 },
  async ({ author, onTestFinished }) => {
    const disk = join(author.folder, "Novelas");
    if (canMount()) {
      const unmount = mount(disk, "-t", "tmpfs", "-o", `size=${DISK_BYTES}`, "tmpfs");
      onTestFinished(unmount);
    }
    const project = await author.createsProject("El faro");
    // One seed gives the same series of rolls, though the timing of the app can still change how
    // they are used.
    const roll = dice(SEED);
    const outlines: string[] = [];
    const unsaved = new Set<string>();
    const owed = new Set<string>();
    /** A text that lost a conflict repeats the scene that it stands beside, also once a new outline doesn't know its title. */
    const repeated = new Set<string>();
    let count = 0;
    // The full stop ends the number: "palabra1." is not found inside "palabra12.", as "palabra1"
    // would be.
    const nextWord = () => `palabra${++count}.`;

    async function write(): Promise<void> {
      const words = Array.from({ length: 3 + roll(10) }, nextWord);
      await author.types(` ${words.join(" ")}`);
      const taken = await readFocusedBox(author); // a short one is full at some time
      for (const word of words) if (taken.includes(word)) unsaved.add(word);
      // A one-line input takes its text with Enter. In a larger text, Enter would add a paragraph
      // instead.
      if (await author.page.locator("input:focus").isVisible()) await author.presses("Enter");
      await wait(50 + roll(2000));
      if (await isSaved(author)) oweAll();
    }

    function oweAll(): void {
      for (const word of unsaved) owed.add(word);
      unsaved.clear();
    }

    async function losesPower(): Promise<void> {
      // Words that were not yet shown as saved may be lost now, so a later oweAll must not claim
      // them.
      unsaved.clear();
      await author.losesPower();
    }

    for (let round = 0; round < (ROUNDS || DISASTERS.length); round++) {
      const [place, opens] = pick(PLACES, ROUNDS && round > 0 ? roll(PLACES.length) : round);
      const [disaster, strike] = pick(DISASTERS, ROUNDS ? roll(DISASTERS.length) : round);
      const name = `storm ${SEED}, round ${round + 1}: ${place}, and ${disaster}`;
      if (ROUNDS) console.log(name);
      await opens(author, `Cosa${round}`);
      await write();
      // Stored before the strike, so there is at least one outline to put back, even in the first
      // round.
      outlines.push(readFileSync(join(project, "project.json"), "utf8"));

      await strike({ author, project, roll, outlines, owed, nextWord, write, losesPower });
      // Whatever happened, the app has to get back to a saved state by itself, and from then on
      // the waiting words are owed too.
      await expect.poll(() => isSaved(author)).toBe(true);
      oweAll();
      const words = wordsIn(await readBook(project));
      const lost = [...owed].filter((word) => !words.includes(word));
      const besideConflict = await readScenes(project, (title) => title.includes("copia en conflicto"));
      for (const word of wordsIn(besideConflict)) repeated.add(word);
      // A word counts from its second place on: found at 0 and 5, it is reported for 5, since
      // indexOf gives 0.
      const twice = words.filter((word, place) => words.indexOf(word) < place && !repeated.has(word));
      if (lost.length + twice.length > 0) cpSync(project, join(author.folder, "libro"), { recursive: true }); // its disk goes
      expect({ lost, twice }, name).toEqual({ lost: [], twice: [] });
    }
  },
);

function pick<T>(table: readonly T[], place: number): T {
  // Wraps around, so place 7 in a table of 5 gives entry 2. The table must not be empty.
  return table[place % table.length] as T;
}

function readFocusedBox({ page }: Author): Promise<string> {
  return page.evaluate(() => {
    const box = document.activeElement;
    return (box instanceof HTMLInputElement || box instanceof HTMLTextAreaElement ? box.value : box?.textContent) ?? "";
  });
}
