import { childrenOf } from "../binder/lookups";
import { openFolderOf } from "../binder/trash";
import { withWords } from "../binder/wordTotals";
import { NotFoundError } from "../record/errors";
import { missingBlocks } from "../scene/missingBlocks";
import { nodesIn, nodeText } from "../scene/nodeText";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { wordsOfContent } from "../scene/wordsOfContent";
import { idOfCopy, nameBeside } from "../sync/copyBeside";
import { MANIFEST } from "../sync/planSync";
import { withCopyNode } from "../sync/settleConflict";
import type { ConflictedCopy, CopiesNeeds } from "./conflictedCopies";
import { newDocumentRecord } from "./newDocumentRecord";
import type { ProjectStore } from "./projectStore";
import type { DocumentRecord, ProjectManifest } from "./records";

interface ScenesNeeds extends Pick<CopiesNeeds, "now" | "listScenes"> {
  readonly changeOutline: (change: (manifest: ProjectManifest) => ProjectManifest) => Promise<boolean>;
}

/** Takes in one text that lay beside a scene. Answers the files that hold something new now. */
export type TakeScene = (copy: ConflictedCopy) => Promise<readonly string[]>;

/**
 * A scene has one other beside it, however many texts a shared drive has put there: the latest of them, and of the others what
 * stands nowhere else. What stands in the book already, as after a scene was divided, brings none.
 */
export function createConflictedScenes(store: ProjectStore, needs: ScenesNeeds): TakeScene {
  const { now, listScenes, changeOutline } = needs;
  let lines: Promise<ReadonlySet<string>> | undefined;

  return async ({ id: nodeId, text, updatedAt }) => {
    const { content } = JSON.parse(text) as DocumentRecord;
    const { binder } = await store.getManifest();
    const node = binder.find(({ id }) => id === nodeId);
    const title = nameBeside(node?.title ?? "");
    // Every part of a novel may have its «Capítulo 1».
    const beside = childrenOf(binder, openFolderOf(binder, nodeId).id).find((other) => other.title === title);
    const [scene, gathered] = [await load(nodeId), beside ? await load(beside.id) : null];
    let missing = nodesIn(content);
    for (const known of [scene, gathered]) {
      if (known) missing = missingBlocks(known.content, { ...content, content: missing });
    }
    if (missing.length === 0) return [];
    lines ??= readLines();
    if (isAmong(await lines, missing)) return [];
    if (node?.deletedAt && updatedAt < node.deletedAt) {
      await (scene ? writeOn(scene, missing) : begin(nodeId, content)); // whoever threw it away may not have read this
      return []; // for it lies in the trash with the rest, and nowhere beside
    }

    const made = gathered ? await writeOn(gathered, missing) : await begin(idOfCopy(nodeId, text), content);
    await changeOutline((manifest) => {
      const outline = withCopyNode(manifest, { nodeId, title }, made.id, now());
      const binder = withWords(outline.binder, made.id, wordsOfContent(made.content));
      return binder === manifest.binder ? manifest : { ...outline, binder };
    });
    return [`docs/${made.id}.json`, MANIFEST];
  };

  async function load(id: string): Promise<DocumentRecord | null> {
    return store.loadDocument(id).catch((error) => {
      if (error instanceof NotFoundError) return null;
      throw error;
    });
  }

  function writeOn(scene: DocumentRecord, blocks: readonly SceneNode[]): Promise<DocumentRecord> {
    const content = { ...scene.content, content: [...scene.content.content, ...blocks] };
    return store.saveDocument({ ...scene, content }, scene.rev);
  }

  /** It is there already when another computer was faster, or a power cut came before the outline was written. */
  async function begin(id: string, content: SceneContent): Promise<DocumentRecord> {
    const begun = await load(id);
    if (!begun) return store.saveDocument(newDocumentRecord(id, content, now()), 0);
    const missing = missingBlocks(begun.content, content);
    return missing.length > 0 ? writeOn(begun, missing) : begun;
  }

  async function readLines(): Promise<ReadonlySet<string>> {
    return new Set((await listScenes()).flatMap(({ content }) => nodesIn(content).map(nodeText)));
  }
}

/** «—Sí.» stands in every novel, which says nothing about where it comes from. */
function isAmong(lines: ReadonlySet<string>, blocks: readonly SceneNode[]): boolean {
  const texts = blocks.map(nodeText);
  return texts.join("").length >= TELLING_LENGTH && texts.every((text) => lines.has(text));
}

const TELLING_LENGTH = 40;
