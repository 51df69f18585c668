import { wordsOfContent } from "../scene/wordsOfContent";
import { reasonOf } from "../store/reasonOf";
import type { DocumentRecord } from "../store/records";
import type { ReplaceResult } from "./replaceRequest";
import type { ReplacePort } from "./rewriteScenes";

/** What giving the old texts back needs of the open project. */
export interface UndoPort extends Pick<ReplacePort, "loadDocument" | "saveDocument"> {
  loadSnapshot(documentId: string, snapshotId: string): Promise<DocumentRecord>;
}

/** Each scene gets its text from before the replacement back. One that has changed since stays as it is. */
export async function undoReplace(port: UndoPort, { changed }: Pick<ReplaceResult, "changed">): Promise<ReplaceResult> {
  const restored: ReplaceResult["changed"][number][] = [];
  const skipped: ReplaceResult["skipped"][number][] = [];
  for (const scene of changed) {
    const { nodeId, title, snapshotId, rev } = scene;
    try {
      const document = await port.loadDocument(nodeId);
      if (document.rev !== rev) throw new Error("ha cambiado después.");
      const { content } = await port.loadSnapshot(nodeId, snapshotId);
      const saved = await port.saveDocument({ ...document, content }, rev);
      restored.push({ ...scene, rev: saved.rev, words: wordsOfContent(content) });
    } catch (error) {
      skipped.push({ nodeId, title, reason: reasonOf(error) });
    }
  }
  return { total: restored.reduce((sum, { count }) => sum + count, 0), changed: restored, skipped };
}
