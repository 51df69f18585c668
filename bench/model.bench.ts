import {
  analyzeItems,
  type Binder,
  type BinderNode,
  createMeta,
  createRootNodes,
  descendantIds,
  diffContent,
  docFrom,
  findRoot,
  italicizeEntries,
  LANG_ISSUE_KINDS,
  moveNode,
  newGlossaryEntry,
  normalizeLangSettings,
  outlineRows,
  pendingByEntry,
} from "@marlevo/core";
import { quijoteChapters } from "./plantQuijote";
import { type Row, timed } from "./row";

/** The rules of the model that walk over a whole book. */
export default async function addRows(row: Row): Promise<void> {
  const chapters = quijoteChapters().map(({ paragraphs }) => paragraphs);
  await addTextRows(row, chapters);
  await addOutlineRows(row);
}

async function addTextRows(row: Row, chapters: readonly (readonly string[])[]): Promise<void> {
  const items = chapters.flat().map((text, key) => ({ key, text }));
  const enabled = Object.fromEntries(LANG_ISSUE_KINDS.map((kind) => [kind, true]));
  const settings = normalizeLangSettings({ enabled, customPhrases: ["luego", "de repente", "sin embargo"] });
  await row("Every style check over the whole novel", () => timed(() => analyzeItems(items, settings)));

  const names = new Set(items.flatMap(({ text }) => text.match(/(?<=\p{L} )\p{Lu}\p{L}{3,}/gu) ?? []));
  const entries = [...names].slice(0, 300).map((name) => newGlossaryEntry(name));
  const scenes = chapters.map((paragraphs) => docFrom(...paragraphs));
  await row(`${entries.length} glossary words counted over the whole novel`, () =>
    timed(() => scenes.map((scene) => pendingByEntry(scene, entries))),
  );
  await row("The same words set in italics", () =>
    timed(() => scenes.map((scene) => italicizeEntries(scene, entries))),
  );

  const [longest = []] = chapters.toSorted((a, b) => b.join().length - a.join().length);
  const edited = longest.map((paragraph) => paragraph.replaceAll(" que ", " y "));
  await row("Two versions of a long chapter compared", () =>
    timed(() => diffContent(docFrom(...longest), docFrom(...edited))),
  );
}

async function addOutlineRows(row: Row): Promise<void> {
  const binder = longOutline();
  const manuscript = findRoot(binder, "manuscript").id;
  const [scene] = binder.slice(-1);
  // Each time the list is a new one, as after a change: what is known about the old one doesn't help.
  const measure = (name: string, walk: (outline: Binder) => unknown) =>
    row(`${binder.length} nodes: ${name}`, () => {
      const outline = [...binder];
      return timed(() => walk(outline));
    });
  await measure("all below the manuscript", (outline) => descendantIds(outline, manuscript));
  await measure("a scene moved to the front", (outline) => moveNode(outline, scene?.id ?? "", manuscript, 0));
  await measure("the outline in reading order", (outline) => outlineRows(outline, null));
}

/** Ten parts of fifty chapters of nine scenes. */
function longOutline(): Binder {
  const below = (parents: Binder, count: number, kind: BinderNode["kind"]) =>
    parents.flatMap(({ id }) =>
      Array.from({ length: count }, (_, i): BinderNode => {
        return { ...createMeta(), kind, title: `${i + 1}`, parentId: id, order: i };
      }),
    );
  const roots = createRootNodes();
  const parts = below(roots.slice(0, 1), 10, "folder");
  const chapters = below(parts, 50, "folder");
  return [...roots, ...parts, ...chapters, ...below(chapters, 9, "text")];
}
