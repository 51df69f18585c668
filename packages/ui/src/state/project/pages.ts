import {
  type Binder,
  type BinderNode,
  childrenOf,
  cleanLine,
  createNode,
  type DocumentRecord,
  findRoot,
  ideaLine,
  makeLocator,
  migrateContent,
  nodesIn,
  nodeText,
  type SceneContent,
  type SceneNode,
} from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";
import type { SceneTexts } from "./sceneTexts";
import { createSerialQueue } from "./serialQueue";

type Operations = Pick<ProjectController, "recoverSceneAsNew" | "saveCreative" | "addIdea" | "loadIdeas">;

const MAX_TITLE = 100;
const INBOX_TITLE = "Bandeja de ideas";

/** Texts that come to the project without the editor. They stand under «Investigación», where the author finds them by name. */
export function createPages({ host, get, fail }: ControllerDeps, texts: SceneTexts): Operations {
  const ideas = createSerialQueue();

  async function addPage(title: string, content: SceneContent, folderName?: string): Promise<string | null> {
    try {
      return await texts.add(content, (binder, id) => {
        const place = folderName === undefined ? inResearch(binder) : folderInResearch(binder, folderName);
        return createNode(place.binder, { id, kind: "text", title, parentId: place.folder.id }).binder;
      });
    } catch (error) {
      fail("notice.restoreFailed", error);
      return null;
    }
  }

  function inbox(): BinderNode | undefined {
    const binder = get().manifest?.binder;
    return binder && childNamed(binder, findRoot(binder, "research").id, "text", INBOX_TITLE);
  }

  async function writeIdea(idea: string): Promise<boolean> {
    const line = paragraph(ideaLine(idea, new Date()));
    const known = inbox();
    if (!known) return (await addPage(INBOX_TITLE, { type: "doc", content: line })) !== null;
    return rewritePage(known.id, ({ rev, content }) => {
      const earlier = rev > 0 ? content.content : []; // an inbox made by hand may never have been written in
      return { ...content, content: [...earlier, ...line] };
    });
  }

  async function rewritePage(id: string, edit: (record: DocumentRecord) => SceneContent): Promise<boolean> {
    try {
      await texts.rewrite(id, async (record) => edit(record));
      return true;
    } catch (error) {
      fail("notice.restoreFailed", error);
      return false;
    }
  }

  return {
    recoverSceneAsNew: (title, copy) =>
      addPage(`${cleanLine(title, MAX_TITLE)} (recuperada)`, migrateContent(copy.content), "Recuperado de copias"),
    async saveCreative(folderName, title, paragraphs, earlierId = "") {
      const content: SceneContent = { type: "doc", content: paragraphs.flatMap(paragraph) };
      const isThere = makeLocator(get().manifest?.binder ?? [])(earlierId)?.alive;
      if (isThere) return (await rewritePage(earlierId, () => content)) ? earlierId : null;
      return addPage(cleanLine(title, MAX_TITLE) || folderName, content, folderName);
    },
    async addIdea(text) {
      const idea = cleanLine(text);
      if (!get().manifest || idea === "") return false;
      return ideas.run(() => writeIdea(idea)); // two ideas at once would make two inboxes
    },
    async loadIdeas() {
      const known = inbox();
      const document = known && (await loadScene(host, known.id).catch(() => null));
      const lines = document ? nodesIn(document.content).map((block) => nodeText(block).trim()) : [];
      return lines.filter((line) => line !== "").reverse();
    },
  };
}

function inResearch(binder: Binder) {
  return { binder, folder: findRoot(binder, "research") };
}

function folderInResearch(binder: Binder, title: string) {
  const { folder: research } = inResearch(binder);
  const folder = childNamed(binder, research.id, "folder", title);
  if (folder) return { binder, folder };
  const made = createNode(binder, { kind: "folder", title, parentId: research.id });
  return { binder: made.binder, folder: made.node };
}

function childNamed(binder: Binder, parentId: string, kind: BinderNode["kind"], title: string): BinderNode | undefined {
  return childrenOf(binder, parentId).find((node) => node.kind === kind && node.title === title);
}

function paragraph(text: string): SceneNode[] {
  return text.trim() === "" ? [] : [{ type: "paragraph", content: [{ type: "text", text }] }];
}
