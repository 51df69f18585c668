import type { EntityMeta } from "../record/entityMeta";
import { isSame } from "../record/isSame";
import { mergeFields } from "../record/mergeValues";
import { joinContents } from "../scene/mergeContents";
import type { DocumentRecord } from "../store/records";
import { toFileText } from "../store/storedJson";
import type { SyncRecordKind } from "./syncConflict";

/** Of these the text last agreed on is kept. Drawings are too large for that, and nobody could lay one over another. */
export const JOINED_KINDS: ReadonlySet<SyncRecordKind> = new Set([
  "manifest",
  "doc",
  "note",
  "bookmark",
  "glossary",
  "asset-meta",
]);

/**
 * The text of one record with what two devices have made of `base`: in different fields, or in different places of a scene.
 * null when that is for the author to settle.
 */
export function joinRecords(
  kind: SyncRecordKind,
  texts: { readonly base: string; readonly ours: string; readonly theirs: string },
  now: Date,
): string | null {
  const [base, ours, theirs] = [read(texts.base), read(texts.ours), read(texts.theirs)];
  if (ours.deletedAt !== theirs.deletedAt) return null;
  const content = kind === "doc" && joinContents(base.content, ours.content, theirs.content);
  if (content === null) return null;
  const rev = Math.max(ours.rev, theirs.rev) + 1;
  const settled = { rev, updatedAt: now.toISOString(), ...(content && { content }) };
  const [old, mine, other] = [
    { ...base, ...settled },
    { ...ours, ...settled },
    { ...theirs, ...settled },
  ];
  const joined = mergeFields(old, mine, other);
  // Where both changed one field, the one that is taken for the later would win.
  return isSame(joined, mergeFields(old, other, mine)) ? toFileText(joined) : null;
}

/** Only scenes have a content. */
function read(text: string): EntityMeta & Pick<DocumentRecord, "content"> {
  return JSON.parse(text);
}
