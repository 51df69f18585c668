import {
  type Binder,
  type ChapterSection,
  childrenOf,
  createNode,
  cutTo,
  findNode,
  findRoot,
  MAX_TITLE,
  newDocumentRecord,
  newId,
  renameNode,
  type SceneContent,
  splitAtTitles,
  withWords,
  wordsOfContent,
} from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import type { ManifestSaves } from "./manifestSaves";
import type { SceneTexts } from "./sceneTexts";

interface SplitDeps extends ControllerDeps {
  readonly manifest: ManifestSaves;
  readonly texts: SceneTexts;
  readonly expand: (id: string) => void;
  /** The notes and bookmarks whose markers went along into a new chapter. */
  readonly reanchor: (docId: string, content: SceneContent) => Promise<void>;
}

interface Chapter extends ChapterSection {
  readonly id: string;
}

/** One scene becomes several: the first section stays, each other one becomes a chapter behind it. */
export function createSplit(deps: SplitDeps): Pick<ProjectController, "requestSplit" | "cancelSplit" | "confirmSplit"> {
  const { host, get, set, notify, fail, manifest, texts, expand, reanchor } = deps;

  async function split(nodeId: string): Promise<void> {
    let chapters: readonly Chapter[] = [];
    const rest = await texts.rewrite(nodeId, async ({ content }) => {
      const [first, ...others] = splitAtTitles(content);
      if (!first || others.length === 0) return null;
      await host.createSnapshot(nodeId, "Antes de dividir en capítulos");
      chapters = others.map((section) => ({ ...section, id: newId() }));
      for (const chapter of chapters) await host.saveDocument(newDocumentRecord(chapter.id, chapter.content), 0);
      await showChapters(nodeId, first, chapters);
      for (const chapter of chapters) await reanchor(chapter.id, chapter.content);
      return first.content; // only now: every chapter can be found again
    });
    if (!rest) return;
    const { parentId } = findNode(get().manifest?.binder ?? [], nodeId);
    if (parentId) expand(parentId);
    notify("info", "notice.splitDone", { count: chapters.length + 1 });
  }

  /** Completes when the disk has the new outline. Otherwise the chapters go again, for the scene still holds them all. */
  async function showChapters(nodeId: string, first: ChapterSection, chapters: readonly Chapter[]): Promise<void> {
    const { title, autoTitle, words } = findNode(get().manifest?.binder ?? [], nodeId);
    try {
      await manifest.changeOnDisk((current) => ({
        ...current,
        binder: withChapters(current.binder, nodeId, first, chapters),
      }));
    } catch (error) {
      const ids = new Set(chapters.map((chapter) => chapter.id));
      manifest.changeBinder((binder) =>
        binder.flatMap((node) => {
          if (ids.has(node.id)) return [];
          return node.id === nodeId ? { ...node, title, autoTitle, words } : node;
        }),
      );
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

function withChapters(binder: Binder, nodeId: string, first: ChapterSection, chapters: readonly Chapter[]): Binder {
  const now = new Date();
  const parentId = findNode(binder, nodeId).parentId ?? findRoot(binder, "manuscript").id;
  const place = childrenOf(binder, parentId).findIndex((node) => node.id === nodeId);
  let next = renameNode(binder, nodeId, cutTo(first.title ?? "", MAX_TITLE), now);
  next = withWords(next, nodeId, wordsOfContent(first.content));
  for (const [i, { id, title, content }] of chapters.entries()) {
    const node = { id, kind: "text", title: cutTo(title ?? "", MAX_TITLE) || "Capítulo", parentId } as const;
    next = withWords(createNode(next, { ...node, index: place + 1 + i }, now).binder, id, wordsOfContent(content));
  }
  return next;
}
