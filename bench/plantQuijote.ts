import { existsSync, readdirSync, readFileSync } from "node:fs";
import { basename, join, resolve } from "node:path";
import {
  type Binder,
  countWords,
  createNode,
  docFrom,
  findRoot,
  LocalFolderStore,
  newDocumentRecord,
  withWords,
  wordsOfContent,
} from "@marlevo/core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";

export interface Chapter {
  readonly part: string;
  readonly title: string;
  readonly paragraphs: readonly string[];
}

const TEXTS = resolve(import.meta.dirname, "../../shared/data/quijote");
const WORDS_IN_A_SCENE = 1000;

/** Makes a project as large as a real one, of about 400 scenes, in a new folder whose name ends in ".marlevo". */
export async function plantQuijote(folder: string): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), folder, { title: "Don Quijote" });
  let binder: Binder = manifest.binder;
  const add = (kind: "folder" | "text", title: string, parentId: string) => {
    const made = createNode(binder, { kind, title, parentId });
    binder = made.binder;
    return made.node.id;
  };

  const parts = new Map<string, string>();
  for (const chapter of quijoteChapters()) {
    const partId = parts.get(chapter.part) ?? add("folder", chapter.part, findRoot(binder, "manuscript").id);
    parts.set(chapter.part, partId);
    const chapterId = add("folder", chapter.title, partId);
    for (const [i, paragraphs] of cutIntoScenes(chapter.paragraphs).entries()) {
      const content = docFrom(...(i === 0 ? [`# ${paragraphs[0]}`, ...paragraphs.slice(1)] : paragraphs));
      const sceneId = add("text", `${chapter.title}, ${i + 1}`, chapterId);
      binder = withWords(binder, sceneId, wordsOfContent(content));
      await store.saveDocument(newDocumentRecord(sceneId, content), 0);
    }
  }
  await store.saveManifest({ ...manifest, binder }, manifest.rev);
  await store.close();
}

/** The first paragraphs, up to so many words. */
export function paragraphsOfQuijote(words: number): readonly string[] {
  const all = quijoteChapters().flatMap(({ paragraphs }) => paragraphs);
  let left = words;
  return all.filter((paragraph) => {
    const fits = left > 0;
    left -= countWords(paragraph);
    return fits;
  });
}

export function quijoteChapters(): readonly Chapter[] {
  return existsSync(TEXTS) ? readChapters() : inventChapters();
}

function cutIntoScenes(paragraphs: readonly string[]): readonly (readonly string[])[] {
  const scenes: string[][] = [[]];
  let words = 0;
  for (const paragraph of paragraphs) {
    if (words >= WORDS_IN_A_SCENE) {
      scenes.push([]);
      words = 0;
    }
    scenes.at(-1)?.push(paragraph);
    words += paragraph.split(" ").length;
  }
  return scenes;
}

function readChapters(): readonly Chapter[] {
  const foldersOf = (folder: string) => readdirSync(folder).sort();
  return foldersOf(TEXTS).flatMap((part) =>
    foldersOf(join(TEXTS, part)).map((file) => ({
      part: plainName(part),
      title: plainName(basename(file, ".md")),
      paragraphs: readFileSync(join(TEXTS, part, file), "utf8")
        .split(/\n\s*\n/)
        .map((block) =>
          block
            .replace(/^[#>*-]+\s?|\n[=-]{3,}$/gm, "")
            .replace(/\s+/g, " ")
            .trim(),
        )
        .filter((block) => block !== ""),
    })),
  );
}

function plainName(name: string): string {
  return name.replace(/^\d+-/, "").replaceAll("_", " ");
}

/** As much text for a machine that lacks the novel. */
function inventChapters(): readonly Chapter[] {
  const line =
    "el hidalgo montó en su rocín y salió al campo con gran alegría de que hubiera molinos y cuán fácil era todo";
  const words = [...line.split(" "), "don Quijote"]; // with what is searched for
  const paragraph = (seed: number, name: string) =>
    [...Array.from({ length: 99 }, (_, i) => words[(seed * 7 + i * i) % words.length]), name].join(" ");
  return Array.from({ length: 126 }, (_, number) => ({
    part: number < 52 ? "Primera Parte" : "Segunda Parte",
    title: `Capítulo ${number + 1}`,
    paragraphs: Array.from({ length: 33 }, (_, i) => paragraph(number + i, inventName(number * 33 + i))),
  }));
}

/** Another for each number, as a novel has thousands of words. */
function inventName(number: number): string {
  const syllables = ["ba", "ri", "lo", "mun", "te", "ca", "do", "sal", "ni", "que"];
  return [...String(number).padStart(4, "0")].map((digit) => syllables[Number(digit)]).join("");
}
