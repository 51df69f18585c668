import { type EntityMeta, isDeleted } from "../record/entityMeta";
import { compareTexts } from "../text/compareTexts";
import type { TextAnchor } from "./note";

/** What notes and bookmarks have in common: a marker in a text, and a record that names the text. */
interface Anchored extends EntityMeta {
  readonly anchor: TextAnchor;
}

export function anchorTo(docId: string): TextAnchor {
  return { kind: "text", docId };
}

export function liveRecords<T extends Anchored>(records: readonly T[]): readonly T[] {
  return records.filter((record) => !isDeleted(record));
}

export function recordsOfDocs<T extends Anchored>(records: readonly T[], docIds: ReadonlySet<string>): readonly T[] {
  return liveRecords(records)
    .filter((record) => docIds.has(record.anchor.docId))
    .sort((a, b) => compareTexts(a.createdAt, b.createdAt));
}

/** The records whose markers came into this text from another one, corrected. */
export function reanchored<T extends Anchored>(
  records: readonly T[],
  docId: string,
  markerIds: readonly string[],
): readonly T[] {
  const strangers = new Map(
    liveRecords(records)
      .filter((record) => record.anchor.docId !== docId)
      .map((record) => [record.id, record]),
  );
  return markerIds.flatMap((id) => {
    const record = strangers.get(id);
    return record ? [{ ...record, anchor: anchorTo(docId) }] : [];
  });
}
