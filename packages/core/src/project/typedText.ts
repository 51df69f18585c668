import { type BlocksChange, withChangedBlocks } from "../scene/changedBlocks";
import { migrateContent } from "../scene/migrateContent";
import { EMPTY_DOCUMENT } from "../scene/sceneContent";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { DocumentRecord } from "../store/records";
import type { WritingPlace } from "../store/session";

interface TypedTextNeeds {
  loadDocument(id: string): Promise<DocumentRecord>;
  saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord>;
}

/** What the author is typing, as the window told it between two saves. Only when the window breaks down is it needed. */
export function createTypedText({ loadDocument, saveDocument }: TypedTextNeeds) {
  let typed: { readonly place: WritingPlace; readonly change: BlocksChange; readonly rev: number } | null = null;
  return {
    keep(place: WritingPlace, change: BlocksChange, rev: number): void {
      typed = { place, change, rev };
    },
    /** Saves what the window could not, and answers where that was written. With another revision it has done so itself. */
    async rescue(): Promise<WritingPlace | null> {
      if (!typed) return null;
      const { place, change, rev } = typed;
      const id = place.nodeId;
      typed = null;
      const document = await loadDocument(id).catch(() => newDocumentRecord(id, EMPTY_DOCUMENT)); // its first words have no file yet
      const content = withChangedBlocks(migrateContent(document.content), change);
      if (document.rev !== rev || !content) return null;
      await saveDocument({ ...document, content }, rev);
      return place;
    },
  };
}
