import type { RecordVersion } from "../record/entityMeta";
import { NotFoundError } from "../record/errors";
import { type BlocksChange, withChangedBlocks } from "../scene/changedBlocks";
import { migrateContent } from "../scene/migrateContent";
import { EMPTY_DOCUMENT } from "../scene/sceneContent";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { DocumentRecord } from "../store/records";
import type { UnsavedText, WritingPlace } from "../store/session";

interface TypedTextNeeds {
  loadDocument(id: string): Promise<DocumentRecord>;
  saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord>;
  /** What the window itself saved last. */
  lastSaved(): DocumentRecord | null;
}

interface Typed {
  readonly place: WritingPlace;
  readonly change: BlocksChange;
  /** What it was typed into. */
  readonly seen: RecordVersion;
}

interface RescuedText {
  readonly place: WritingPlace;
  /** null once it is saved. Otherwise the disk takes nothing now, or somebody else's text stands there. */
  readonly unsaved: UnsavedText | null;
}

/** What the author is typing, as the window told it between two saves. Only when the window breaks down is it needed. */
export function createTypedText({ loadDocument, saveDocument, lastSaved }: TypedTextNeeds) {
  let typed: Typed | null = null;

  /** null when the window has saved it itself. */
  async function findText({ place, change, seen }: Typed): Promise<UnsavedText | null> {
    const own = lastSaved();
    const record = own?.id === place.nodeId && isVersion(own, seen) ? own : await loadScene(place.nodeId);
    const written = isVersion(record, seen) && withChangedBlocks(migrateContent(record.content), change);
    return written ? { record, written } : null;
  }

  function loadScene(id: string): Promise<DocumentRecord> {
    return loadDocument(id).catch((error) => {
      if (error instanceof NotFoundError) return newDocumentRecord(id, EMPTY_DOCUMENT); // its first words have no file yet
      throw error;
    });
  }

  return {
    keep(place: WritingPlace, change: BlocksChange, seen: RecordVersion): void {
      typed = { place, change, seen };
    },
    /** Saves what the window could not. It is known here until `forget`. */
    async rescue(): Promise<RescuedText | null> {
      const text = typed && (await findText(typed));
      if (!typed || !text) return null;
      const { place } = typed;
      const { record, written } = text;
      return saveDocument({ ...record, content: written }, record.rev).then(
        () => ({ place, unsaved: null }),
        () => ({ place, unsaved: text }),
      );
    },
    forget(): void {
      typed = null;
    },
  };
}

/** A text that was never saved has the time at which somebody asked for it. */
function isVersion(record: RecordVersion, { rev, updatedAt }: RecordVersion): boolean {
  return record.rev === rev && (rev === 0 || record.updatedAt === updatedAt);
}
