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
  markDeleted,
  newDocumentRecord,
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
import { loadScene } from "./loadScene";
import type { ManifestSaves } from "./manifestSaves";
import type { Reanchor } from "./movedMarkers";
import type { OutlineSteps } from "./outlineSteps";
import type { SceneTexts } from "./sceneTexts";

interface SplitDeps extends ControllerDeps {
  readonly manifest: ManifestSaves;
  readonly texts: SceneTexts;
  readonly expand: (id: string) => void;
  /** The notes and bookmarks whose markers went along into a new chapter. */
  readonly reanchor: Reanchor;
  readonly remember: OutlineSteps["remember"];
  readonly select: ProjectController["select"];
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
  const { host, get, set, notify, fail, takeBack, manifest, texts, expand, reanchor, remember, select } = deps;

  async function split(nodeId: string): Promise<void> {
    const { title } = findNode(get().manifest?.binder ?? [], nodeId);
    let sections: readonly Section[] = [];
    const rest = await texts.rewrite(nodeId, async ({ content }) => {
      sections = splitAtTitles(content).map((section, i) => ({ ...section, id: i === 0 ? nodeId : newId() }));
      const [first, ...chapters] = sections;
      if (!first || chapters.length === 0) return null;
      await host.createSnapshot(nodeId, "Antes de dividir en capítulos");
      await saveAll(chapters);
      return first.content;
    });
    const [first, ...chapters] = sections;
    if (!rest || !first) return;
    manifest.changeBinder((binder) => withChapters(binder, first, chapters));
    const { parentId } = findNode(get().manifest?.binder ?? [], nodeId);
    if (parentId) expand(parentId);
    notify("info", "notice.splitDone", { count: sections.length });
    remember(() => {
      const chapterIds = chapters.map(({ id }) => id);
      void join(nodeId, title, chapterIds).catch((error) => fail("notice.restoreFailed", error));
      return null;
    });
    for (const chapter of chapters) await reanchor(chapter.id, chapter.content);
  }

  /** The way back. It takes the chapters as they are by now, for their texts may have changed since. */
  async function join(nodeId: string, title: string, chapterIds: readonly string[]): Promise<void> {
    const whole = await texts.rewrite(nodeId, async ({ content }) => {
      const chapters = await Promise.all(chapterIds.map((id) => loadScene(host, id)));
      return { ...content, content: [content, ...chapters.map((chapter) => chapter.content)].flatMap(nodesIn) };
    });
    if (!whole) return;
    manifest.changeBinder((binder) =>
      chapterIds.reduce((left, id) => trashNode(left, id), renameNode(binder, nodeId, title)),
    );
    if (chapterIds.includes(get().selectedId ?? "")) await select(nodeId);
    takeBack("notice.splitDone");
    await reanchor(nodeId, whole.content);
  }

  /** When one cannot be saved, the others are taken back. */
  async function saveAll(chapters: readonly Section[]): Promise<void> {
    const saved: DocumentRecord[] = [];
    try {
      for (const { id, content } of chapters) saved.push(await host.saveDocument(newDocumentRecord(id, content), 0));
    } catch (error) {
      for (const chapter of saved) await host.saveDocument(markDeleted(chapter), chapter.rev).catch(() => {});
      throw error;
    }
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
