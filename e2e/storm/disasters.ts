/*
 * Holds the disasters of the storm as pairs of a name and a strike. A strike gets the Scene, harms
 * the project through the disk, a second store or a power cut, and must leave the app open on a
 * writable project, because the storm then waits for it to save. What a strike adds to the book
 * itself it enters in owed, and what it destroys for good it takes out. whileClosed wraps damage
 * done between two runs of the app, and doesTwice wraps long jobs that are cut off and begun
 * again.
 */
import {
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statfsSync,
  statSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { basename, join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { docFrom, LocalFolderStore } from "@marlevo/core";
import { expect } from "vitest";
import { NodeFileSystem } from "../../src/main/files/nodeFileSystem";
import { canMount, mount } from "../../src/main/files/smallDisk.fixture";
import type { Author } from "../author";
import { readBook, readSynopses, wordsIn } from "./book";
import { addsScene, isSaved } from "./places";

/**
 * Both the size of the mounted disk and the mark by which a strike knows that it is on that disk.
 */
export const DISK_BYTES = 64_000_000;

export interface Scene {
  readonly author: Author;
  readonly project: string;
  readonly roll: (sides: number) => number;
  /** As they lay on the disk in each round so far. */
  readonly outlines: readonly string[];
  /** What must be in the book from now on. */
  readonly owed: Set<string>;
  /**
   * Each word is new in the whole storm, so a strike may add words without causing false doubles.
   */
  readonly nextWord: () => string;
  /** The author types some words, which are owed as soon as they are shown as saved. */
  readonly write: () => Promise<void>;
  /**
   * Also forgets the words that were not yet shown as saved.
   */
  readonly losesPower: () => Promise<void>;
}

/**
 * A storm without a set number of rounds goes through this in order, so moving an entry changes
 * the place that it meets.
 */
export const DISASTERS: readonly (readonly [string, (scene: Scene) => Promise<void>])[] = [
  ["the power goes", ({ losesPower }) => losesPower()],
  [
    "the power goes in the middle of a word",
    async ({ author, losesPower }) => {
      // Not a numbered word, so nobody misses it if it is lost.
      await author.types(" medias");
      await losesPower();
    },
  ],
  [
    "another program puts an older outline back",
    whileClosed(({ project, roll, outlines }) => {
      writeFileSync(join(project, "project.json"), outlines[roll(outlines.length)] ?? "");
    }),
  ],
  [
    "a file is cut off",
    whileClosed((scene) => {
      const file = anyFile(scene);
      truncateSync(file, scene.roll(readFileSync(file).length));
    }),
  ],
  ["a file is deleted", whileClosed((scene) => rmSync(anyFile(scene)))],
  [
    "the file that was written last is deleted",
    async ({ author, project, write }) => {
      await write();
      // The file must have reached the disk first, or latestFile would pick an older one.
      await expect.poll(() => isSaved(author)).toBe(true);
      rmSync(latestFile(project));
      await author.closesAndReopensTheApp();
    },
  ],
  [
    "the file of what was just left is deleted",
    async ({ author, project, write }) => {
      await write();
      await expect.poll(() => isSaved(author)).toBe(true);
      // Looked up before the next scene is added, as that one will have the newest file.
      const left = latestFile(project);
      await addsScene(author, "Al lado");
      await write();
      rmSync(left);
      await author.closesAndReopensTheApp();
    },
  ],
  [
    "the outline is gone with all of its copies",
    async ({ author, project, owed }) => {
      await author.closesTheApp();
      // Has to come before the outline is removed, and after the app has closed and written its
      // last synopses.
      for (const word of wordsIn(readSynopses(project))) owed.delete(word); // they lie nowhere else
      rmSync(join(project, "project.json"));
      rmSync(join(project, ".backups", "project"), { recursive: true });
      await author.opensTheApp();
      await addsScene(author, "En la lista nueva"); // which doesn't know where the author was
    },
  ],
  [
    "the folder is away for a moment",
    async ({ project, write }) => {
      renameSync(project, `${project}.fuera`);
      await write();
      renameSync(`${project}.fuera`, project);
    },
  ],
  [
    "another process writes in the same scene",
    async ({ project, roll, owed, nextWord, write }) => {
      const id = basename(latestFile(project, ["docs"]), ".json");
      const other = new LocalFolderStore(new NodeFileSystem(), project);
      // Left running, so that the author types while the loop below saves into the same scene.
      const typing = write();
      for (let time = 0; time < 5; time++) {
        const scene = await other.loadDocument(id);
        const word = nextWord();
        const nodes = [...scene.content.content, ...docFrom(word).content];
        // The revision that was read goes along. If the author has saved in between, the save is
        // refused and the word is not owed, as it never reached the book.
        await other.saveDocument({ ...scene, content: { ...scene.content, content: nodes } }, scene.rev).then(
          () => owed.add(word),
          () => {}, // the author was faster
        );
        await wait(roll(500));
      }
      await typing;
    },
  ],
  [
    "the disk can only be read",
    async ({ project, write }) => {
      // The folder around the project is where the storm mounts its small disk. Where mounting
      // isn't possible, the author just writes.
      const disk = join(project, "..");
      if (canMount()) mount(disk, "-o", "remount,ro");
      await write();
      if (canMount()) mount(disk, "-o", "remount,rw");
    },
  ],
  [
    "the power goes while the disk can only be read",
    async ({ project, write, losesPower }) => {
      const disk = join(project, "..");
      if (canMount()) mount(disk, "-o", "remount,ro");
      await write();
      // The app starts again while the disk still refuses to be written. It becomes writable
      // afterwards, so that the round can end as saved.
      await losesPower();
      if (canMount()) mount(disk, "-o", "remount,rw");
    },
  ],
  [
    "the disk is full",
    async ({ author, project, roll, write, losesPower }) => {
      const filling = join(project, "../relleno");
      const { bavail, bsize } = statfsSync(project);
      const free = bavail * bsize;
      // Leaves a rolled remainder: with 60,000,000 bytes free and a roll of 12,000, the filling
      // takes 59,988,000. Math.max keeps the length from going below zero, which repeat would
      // refuse.
      if (free < DISK_BYTES) writeFileSync(filling, "x".repeat(Math.max(0, free - roll(20_000)))); // else it is not ours to fill
      await addsScene(author, "En el último hueco");
      await write();
      await losesPower();
      // Force, because on a larger disk no filling was written.
      rmSync(filling, { force: true });
    },
  ],
  [
    "an import is cut off and done again",
    async (scene) => {
      const { author, owed, nextWord } = scene;
      const words = Array.from({ length: 30 }, nextWord);
      // The first word makes the name unique, so a later import in the same storm gets a folder of
      // its own.
      const folder = join(author.folder, `Textos ${words[0]}`);
      mkdirSync(folder);
      // The word brings its own full stop, so "palabra5." becomes the file "palabra5.txt".
      for (const word of words) writeFileSync(join(folder, `${word}txt`), `Nadie subía. ${word}`);
      await doesTwice(scene, async () => {
        await author.presses("Control+Alt+e");
        author.willChoose(folder);
        await author.clicks("Importar carpeta…");
        await author.clicks("Importar 30 archivos");
        return () => author.page.getByRole("dialog").getByRole("button", { name: "Cerrar" }).click();
      });
      // Owed only after the second run. Files that both runs brought in would show up as words
      // that stand twice.
      for (const word of words) owed.add(word);
    },
  ],
  [
    "a replacement in the whole book is cut off and done again",
    async (scene) => {
      const { author, roll } = scene;
      // Only the case changes, and the book is compared in small letters, so the accounts of the
      // words stay valid.
      const spelling = ["palabra", "PALABRA", "Palabra"][roll(3)] ?? "";
      await doesTwice(scene, async () => {
        await author.presses("Control+Alt+e");
        await author.clicks("Buscar y reemplazar…");
        const dialog = author.page.getByRole("dialog");
        await dialog.getByLabel("Buscar", { exact: true }).fill("palabra");
        await dialog.getByLabel("Reemplazar con").fill(spelling);
        await dialog.getByRole("button", { name: /^Reemplazar \d/ }).click();
        return () => dialog.getByRole("button", { name: "Cerrar" }).click();
      });
    },
  ],
  [
    "a duplicate is cut off and made again",
    async (scene) => {
      const { author, project, owed } = scene;
      await doesTwice(scene, async () => {
        const projects = author.page.getByRole("button", { name: "Proyectos" });
        const duplicate = author.page.getByRole("button", { name: "Duplicar «El faro»", disabled: false });
        await projects.or(duplicate).waitFor(); // the power may have gone before or after the book was closed
        if (await projects.isVisible()) await projects.click();
        await duplicate.click();
        return () => author.sees("una copia independiente");
      });
      const folder = join(project, "..");
      // The run that was cut off may have left a folder too, and it is held to the same check.
      const copies = readdirSync(folder).filter((name) => name.startsWith("El faro ("));
      for (const copy of copies) {
        const words = wordsIn(await readBook(join(folder, copy)));
        // Order and additional words don't matter here, but a copy that lacks an owed word fails.
        expect(words, copy).toEqual(expect.arrayContaining([...owed]));
        rmSync(join(folder, copy), { recursive: true });
      }
      // The storm goes on in the original, which was closed for duplicating.
      await author.page.getByRole("button", { name: `El faro ${project}` }).click();
    },
  ],
];

/**
 * The strike runs to its end before the app opens again, so it has to be synchronous: a promise
 * would not be awaited.
 */
function whileClosed(strike: (scene: Scene) => void) {
  return async (scene: Scene) => {
    await scene.author.closesTheApp();
    strike(scene);
    await scene.author.opensTheApp();
  };
}

/** `begin` starts a long job, and gives what the author does at its end. The power goes somewhere in its middle. */
async function doesTwice({ roll, losesPower }: Scene, begin: () => Promise<() => Promise<void>>): Promise<void> {
  // What the first run gives back is dropped, as its end is never reached by the author.
  await begin();
  await wait(roll(500));
  await losesPower();
  const finish = await begin();
  await finish();
}

/**
 * All of these must exist in the project, since readdirSync throws for a missing folder. The
 * outline lies outside them and has strikes of its own.
 */
const RECORD_FOLDERS = ["docs", "notes", "bookmarks", "glossary", "lore", "layout", "assets"];

function recordFiles(project: string, folders: readonly string[] = RECORD_FOLDERS): readonly string[] {
  return folders.flatMap((folder) =>
    readdirSync(join(project, folder))
      .filter((name) => name.endsWith(".json"))
      .map((name) => join(project, folder, name)),
  );
}

function anyFile({ project, roll }: Scene): string {
  const files = recordFiles(project);
  // Without any record this gives an empty path, on which the file calls of the strikes would
  // throw.
  return files[roll(files.length)] ?? "";
}

function latestFile(project: string, folders?: readonly string[]): string {
  const savedAt = new Map(recordFiles(project, folders).map((file) => [file, statSync(file).mtimeMs]));
  // Sorted from old to new by time of change, so the last is the newest. Of two with the same
  // time, the one listed later wins.
  return [...savedAt].sort(([, a], [, b]) => a - b).at(-1)?.[0] ?? "";
}
