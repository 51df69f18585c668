import { type DocumentRecord, EMPTY_DOCUMENT, migrateContent, newDocumentRecord } from "@marlevo/core";
import type { ProjectHost } from "../../host/projectHost";
import { isNamed } from "./failure";

/** A scene that nobody has written in yet has no file, and an empty text. */
export async function loadScene(host: ProjectHost, nodeId: string): Promise<DocumentRecord> {
  try {
    const record = await host.loadDocument(nodeId);
    return { ...record, content: migrateContent(record.content) };
  } catch (error) {
    if (isNamed(error, "NotFoundError")) return newDocumentRecord(nodeId, EMPTY_DOCUMENT);
    throw error;
  }
}

/** For a text that is to be replaced: what is damaged beyond reading is the very text to rescue. */
export async function loadReplaced(host: ProjectHost, nodeId: string): Promise<DocumentRecord> {
  try {
    return await loadScene(host, nodeId);
  } catch (error) {
    if (isNamed(error, "InvalidProjectError")) return newDocumentRecord(nodeId, EMPTY_DOCUMENT);
    throw error;
  }
}
