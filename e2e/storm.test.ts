import {
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statfsSync,
  statSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { contentPlainText, dice, docFrom, isDeleted, LocalFolderStore } from "@marlevo/core";
import { expect } from "vitest";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { canMount, mount } from "../src/main/files/smallDisk";
import type { Author } from "./author";
import { story } from "./story";

/** `node scripts/storm.mjs` lets long ones loose. */
const SEED = Number(process.env.STORM_SEED ?? 1);
const ROUNDS = Number(process.env.STORM_ROUNDS ?? 0);
const DISK_BYTES = 32_000_000;

story(
  "no storm takes a word that was shown as saved",
  { timeout: (ROUNDS || 10) * 60_000 },
  async ({ author, onTestFinished }) => {
    const disk = join(author.folder, "Novelas");
    if (canMount()) {
      const unmount = mount(disk, "-t", "tmpfs", "-o", `size=${DISK_BYTES}`, "tmpfs");
      onTestFinished(unmount);
    }
    const project = await author.createsProject("El faro");
    const roll = dice(SEED);
    const outlines: string[] = [];
    const unsaved = new Set<string>();
    const owed = new Set<string>();
    let count = 0;
    const nextWord = () => `palabra${++count}.`;

    async function write(): Promise<void> {
      const words = Array.from({ length: 3 + roll(10) }, nextWord);
      await author.types(` ${words.join(" ")}`);
      for (const word of words) unsaved.add(word);
      await wait(50 + roll(2000));
      if (await isSaved(author)) oweAll();
    }

    function oweAll(): void {
      for (const word of unsaved) owed.add(word);
      unsaved.clear();
    }

    async function losesPower(): Promise<void> {
      unsaved.clear();
      await author.losesPower();
    }

    for (let round = 0; round < (ROUNDS || DISASTERS.length); round++) {
      if (round === 0 || roll(2) === 0) await author.addsScene(`Escena ${round}`);
      else await goesOn(author);
      await write();
      outlines.push(readFileSync(join(project, "project.json"), "utf8"));

      const [name, strike] = DISASTERS[ROUNDS ? roll(DISASTERS.length) : round] ?? ["", async () => {}];
      if (ROUNDS) console.log(`${round + 1}. ${name}`);
      await strike({ author, project, roll, outlines, owed, nextWord, write, losesPower });
      await expect.poll(() => isSaved(author)).toBe(true);
      oweAll();
      const text = await textOf(project);
      const lost = [...owed].filter((word) => !text.includes(word));
      expect(lost, `storm ${SEED}, round ${round + 1}: ${name}`).toEqual([]);
    }
  },
);

interface Scene {
  readonly author: Author;
  readonly project: string;
  readonly roll: (sides: number) => number;
  /** As they lay on the disk in each round so far. */
  readonly outlines: readonly string[];
  /** What must be in the book from now on. */
  readonly owed: Set<string>;
  readonly nextWord: () => string;
  /** The author types some words, which are owed as soon as they are shown as saved. */
  readonly write: () => Promise<void>;
  readonly losesPower: () => Promise<void>;
}

const DISASTERS: readonly (readonly [string, (scene: Scene) => Promise<void>])[] = [
  ["the power goes", ({ losesPower }) => losesPower()],
  [
    "the power goes in the middle of a word",
    async ({ author, losesPower }) => {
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
    "the file of the open scene is deleted",
    async ({ author, project, write }) => {
      await write();
      await expect.poll(() => isSaved(author)).toBe(true);
      rmSync(join(project, "docs", `${latestScene(project)}.json`));
      await author.closesAndReopensTheApp();
    },
  ],
  [
    "the file of the scene that was just left is deleted",
    async ({ author, project, write }) => {
      await write();
      await expect.poll(() => isSaved(author)).toBe(true);
      const left = latestScene(project);
      await author.addsScene("Al lado");
      await write();
      rmSync(join(project, "docs", `${left}.json`));
      await author.closesAndReopensTheApp();
    },
  ],
  [
    "the outline is gone with all of its copies",
    async ({ author, project }) => {
      await author.closesTheApp();
      rmSync(join(project, "project.json"));
      rmSync(join(project, ".backups", "project"), { recursive: true });
      await author.opensTheApp();
      await author.addsScene("En la lista nueva"); // which doesn't know where the author was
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
      const id = latestScene(project);
      const other = new LocalFolderStore(new NodeFileSystem(), project);
      const typing = write();
      for (let time = 0; time < 5; time++) {
        const scene = await other.loadDocument(id);
        const word = nextWord();
        const content = docFrom(...contentPlainText(scene.content).split("\n"), word);
        await other.saveDocument({ ...scene, content }, scene.rev).then(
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
      const disk = join(project, "..");
      if (canMount()) mount(disk, "-o", "remount,ro");
      await write();
      if (canMount()) mount(disk, "-o", "remount,rw");
    },
  ],
  [
    "the disk is full",
    async ({ author, project, roll, write, losesPower }) => {
      const filling = join(project, "../relleno");
      const { bavail, bsize } = statfsSync(project);
      const free = bavail * bsize;
      if (free < DISK_BYTES) writeFileSync(filling, "x".repeat(Math.max(0, free - roll(20_000)))); // else it is not ours to fill
      await author.addsScene("En el último hueco");
      await write();
      await losesPower();
      rmSync(filling, { force: true });
    },
  ],
];

function whileClosed(strike: (scene: Scene) => void) {
  return async (scene: Scene) => {
    await scene.author.closesTheApp();
    strike(scene);
    await scene.author.opensTheApp();
  };
}

function anyFile({ project, roll }: Scene): string {
  const names = readdirSync(join(project, "docs")).filter((name) => name.endsWith(".json"));
  return join(project, "docs", names[roll(names.length)] ?? "");
}

/** The one saved last. */
function latestScene(project: string): string {
  const names = readdirSync(join(project, "docs")).filter((name) => name.endsWith(".json"));
  const savedAt = (name: string) => statSync(join(project, "docs", name)).mtimeMs;
  const latest = names.sort((a, b) => savedAt(a) - savedAt(b)).at(-1) ?? "";
  return latest.slice(0, -".json".length);
}

async function goesOn(author: Author): Promise<void> {
  await author.page.getByRole("textbox", { name: "Texto de la escena" }).click();
  await author.presses("Control+End");
}

function isSaved(author: Author): Promise<boolean> {
  return author.page.getByText("Guardado", { exact: true }).first().isVisible();
}

/** Of every scene that the author can find in the book. */
async function textOf(project: string): Promise<string> {
  const store = new LocalFolderStore(new NodeFileSystem(), project);
  const { binder } = await store.getManifest();
  const scenes = binder.filter((node) => node.kind === "text" && !isDeleted(node));
  const texts = scenes.map(({ id }) =>
    store.loadDocument(id).then(
      ({ content }) => contentPlainText(content),
      () => "",
    ),
  );
  return (await Promise.all(texts)).join("\n");
}
