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
import { contentPlainText, dice, isDeleted, LocalFolderStore } from "@marlevo/core";
import { expect } from "vitest";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { canMount, mount } from "../src/main/files/smallDisk";
import type { Author } from "./author";
import { story } from "./story";

/** A long one, or another one: STORM=7 ROUNDS=300 npx vitest run --project e2e e2e/storm.test.ts */
const STORM = Number(process.env.STORM ?? 1);
const ROUNDS = Number(process.env.ROUNDS ?? 7);
const DISK_BYTES = 8_000_000;

story(
  "no storm takes a word that was shown as saved",
  { timeout: ROUNDS * 30_000 },
  async ({ author, onTestFinished }) => {
    const disk = join(author.folder, "Novelas");
    if (canMount()) {
      const unmount = mount(disk, "-t", "tmpfs", "-o", `size=${DISK_BYTES}`, "tmpfs");
      onTestFinished(unmount);
    }
    const project = await author.createsProject("El faro");
    const roll = dice(STORM);
    const outlines: string[] = [];
    const owed = new Set<string>();
    let count = 0;

    async function write(): Promise<void> {
      const words = Array.from({ length: 3 + roll(10) }, () => `palabra${++count}.`);
      await author.types(` ${words.join(" ")}`);
      await wait(roll(2000));
      if (await isSaved(author)) for (const word of words) owed.add(word);
    }

    for (let round = 0; round < ROUNDS; round++) {
      if (round === 0 || roll(2) === 0) await author.addsScene(`Escena ${round}`);
      else await goesOn(author);
      await write();
      outlines.push(readFileSync(join(project, "project.json"), "utf8"));

      const [name, strike] = DISASTERS[round % DISASTERS.length] ?? ["", async () => {}];
      await strike({ author, project, roll, outlines, write });
      await expect.poll(() => isSaved(author)).toBe(true);
      const text = await textOf(project);
      const lost = [...owed].filter((word) => !text.includes(word));
      expect(lost, `storm ${STORM}, round ${round}: ${name}`).toEqual([]);
    }
  },
);

interface Scene {
  readonly author: Author;
  readonly project: string;
  readonly roll: (sides: number) => number;
  /** As they lay on the disk in each round so far. */
  readonly outlines: readonly string[];
  /** The author types some words, which are owed from then on if they are shown as saved. */
  readonly write: () => Promise<void>;
}

const DISASTERS: readonly (readonly [string, (scene: Scene) => Promise<void>])[] = [
  ["the power goes", ({ author }) => author.losesPower()],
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
      const files = readdirSync(join(project, "docs")).map((name) => join(project, "docs", name));
      rmSync(files.sort((a, b) => statSync(a).mtimeMs - statSync(b).mtimeMs).at(-1) ?? "");
      await author.closesAndReopensTheApp();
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
    "the disk is full",
    async ({ author, project, roll, write }) => {
      const filling = join(project, "../relleno");
      const { bavail, bsize } = statfsSync(project);
      const free = bavail * bsize;
      if (free < DISK_BYTES) writeFileSync(filling, "x".repeat(Math.max(0, free - roll(20_000)))); // else it is not ours to fill
      await author.addsScene("En el último hueco");
      await write();
      await author.losesPower();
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
