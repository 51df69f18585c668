import {
  type Binder,
  type ChapterSection,
  childrenOf,
  createNode,
  cutTo,
  type DocumentRecord,
  findNode,
  findRoot,
  MAX_TITLE,
  newId,
  nodesIn,
  renameNode,
  splitAtTitles,
  trashNode,
  withWords,
  wordsOfContent,
} from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import type { Reanchor } from "./movedMarkers";
import type { OutlineSteps } from "./outlineSteps";
import type { BlockPlace } from "./sceneText";
import type { SceneTexts } from "./sceneTexts";

interface SplitDeps extends ControllerDeps {
  readonly texts: SceneTexts;
  readonly expand: (id: string) => void;
  /** The notes and bookmarks whose markers went along into a new chapter. */
  readonly reanchor: Reanchor;
  readonly remember: OutlineSteps["remember"];
}

/** With the id of its scene. */
interface Section extends ChapterSection {
  readonly id: string;
}

/**
 * One scene becomes several: the first section stays, each other one becomes a chapter behind it.
 *
 * The step that counts is the one that shortens the scene. Whatever comes to a halt before it leaves chapters whose text the
 * scene still holds; after it, chapters that no outline may know yet. Opening a project drops the former and brings back the latter.
 */
export function createSplit(deps: SplitDeps): Pick<ProjectController, "requestSplit" | "cancelSplit" | "confirmSplit"> {
  const { host, get, set, notify, fail, takeBack, texts, expand, reanchor, remember } = deps;

  async function split(nodeId: string): Promise<void> {
    const { title } = findNode(get().manifest?.binder ?? [], nodeId);
    let sections: readonly Section[] = [];
    const saved = await texts.changeScenes([nodeId], async ([scene]) => {
      sections = scene ? sectionsOf(scene) : [];
      const [first, ...chapters] = sections;
      if (!first || chapters.length === 0) return null;
      await host.createSnapshot(nodeId, "Antes de dividir en capítulos");
      return {
        texts: new Map([...chapters, first].map(({ id, content }) => [id, content])),
        outline: (binder) => withChapters(binder, first, chapters),
        follow: (place) => placeInParts(sections, place),
      };
    });
    if (!saved) return;
    const { parentId } = findNode(get().manifest?.binder ?? [], nodeId);
    if (parentId) expand(parentId);
    notify("info", "notice.splitDone", { count: sections.length });
    const chapters = sections.slice(1);
    remember(() => {
      const chapterIds = chapters.map(({ id }) => id);
      void join(nodeId, title, chapterIds).catch((error) => fail("notice.restoreFailed", error));
      return null;
    });
    for (const chapter of chapters) await reanchor(chapter.id, chapter.content);
  }

  /** The way back. It takes the chapters as they are by now, for their texts may have changed since. */
  async function join(nodeId: string, title: string, chapterIds: readonly string[]): Promise<void> {
    const saved = await texts.changeScenes([nodeId, ...chapterIds], async (scenes) => ({
      texts: new Map([[nodeId, { type: "doc", content: scenes.flatMap(({ content }) => nodesIn(content)) }]]),
      joined: scenes.slice(1),
      outline: (binder) => chapterIds.reduce((left, id) => trashNode(left, id), renameNode(binder, nodeId, title)),
      follow: (place) => placeInWhole(scenes, place),
    }));
    const [whole] = saved ?? [];
    if (!whole) return;
    takeBack("notice.splitDone");
    await reanchor(nodeId, whole.content);
  }

  return {
    requestSplit() {
      const content = texts.current();
      if (!content) return;
      const sections = splitAtTitles(content);
      if (sections.length < 2) notify("info", "notice.splitNothing");
      else {
        const plan = sections.map(({ title, content }) => ({ title, words: wordsOfContent(content) }));
        set({ splitPlan: { sections: plan } });
      }
    },
    cancelSplit: () => set({ splitPlan: null }),
    async confirmSplit() {
      const { splitPlan, editing } = get();
      set({ splitPlan: null });
      if (!splitPlan || !editing) return;
      await split(editing.nodeId).catch((error) => fail("notice.splitFailed", error));
    },
  };
}

function sectionsOf({ nodeId, content }: DocumentRecord): readonly Section[] {
  return splitAtTitles(content).map((section, i) => ({ ...section, id: i === 0 ? nodeId : newId() }));
}

/** Where a paragraph of the whole scene stands in its parts. */
function placeInParts(parts: readonly Section[], { nodeId, block }: BlockPlace): BlockPlace {
  let before = 0;
  for (const { id, content } of parts) {
    if (block < before + content.content.length) return { nodeId: id, block: block - before };
    before += content.content.length;
  }
  return { nodeId, block };
}

/** And the other way round. */
function placeInWhole(parts: readonly DocumentRecord[], { nodeId, block }: BlockPlace): BlockPlace {
  const before = parts.slice(
    0,
    parts.findIndex((part) => part.nodeId === nodeId),
  );
  return {
    nodeId: parts[0]?.nodeId ?? nodeId,
    block: before.flatMap(({ content }) => nodesIn(content)).length + block,
  };
}

function withChapters(binder: Binder, first: Section, chapters: readonly Section[]): Binder {
  const now = new Date();
  const parentId = findNode(binder, first.id).parentId ?? findRoot(binder, "manuscript").id;
  const place = childrenOf(binder, parentId).findIndex((node) => node.id === first.id);
  let next = renameNode(binder, first.id, cutTo(first.title ?? "", MAX_TITLE), now);
  next = withWords(next, first.id, wordsOfContent(first.content));
  for (const [i, { id, title, content }] of chapters.entries()) {
    const node = { id, kind: "text", title: cutTo(title ?? "", MAX_TITLE) || "Capítulo", parentId } as const;
    next = withWords(createNode(next, { ...node, index: place + 1 + i }, now).binder, id, wordsOfContent(content));
  }
  return next;
}
