import type { Binder, BinderNode } from "../binder/binderNode";
import { isDeleted } from "../record/entityMeta";
import { MANIFEST, type SyncSides } from "./planSync";

type Texts = Pick<SyncSides, "localRecords" | "cloudRecords" | "state">;

/**
 * The scenes that one side threw away without having read what the other has written in them. Their nodes don't tell, and
 * neither do the clocks of two computers: it shows in the texts that both had when they last met.
 */
export function scenesWrittenOn(local: Binder, cloud: Binder, texts: Texts): ReadonlySet<string> {
  const there = new Map(cloud.map((node) => [node.id, node]));
  const written = local.filter((node) => {
    const other = there.get(node.id);
    if (!other || isDeleted(node) === isDeleted(other)) return false;
    return isDeleted(other) ? isUnreadThere(other, texts) : isUnreadHere(node, texts);
  });
  return new Set(written.map(({ id }) => id));
}

function isUnreadThere({ id, updatedAt }: BinderNode, { localRecords, cloudRecords, state }: Texts): boolean {
  const path = `docs/${id}.json`;
  const [text, last] = [localRecords.get(path), state.records[path]];
  if (!text) return false;
  if (text.sha256 !== (last?.baseSha256 ?? cloudRecords.get(path)?.sha256)) return true;
  // It went up, and the line broke before the outline's turn. Here only the time tells whether it was read before the deletion.
  const isAhead = last?.isOwn && last.syncedAt > (state.records[MANIFEST]?.syncedAt ?? "");
  return Boolean(isAhead) && text.updatedAt > updatedAt;
}

function isUnreadHere({ id, updatedAt }: BinderNode, { localRecords, cloudRecords, state }: Texts): boolean {
  const path = `docs/${id}.json`;
  const [text, last] = [cloudRecords.get(path), state.records[path]];
  if (!text) return false;
  if (text.sha256 !== (last?.baseSha256 ?? localRecords.get(path)?.sha256)) return true;
  // It came down after the deletion, and the line broke before the outline's turn.
  return last !== undefined && last.syncedAt > updatedAt && !(last.isOwn && text.updatedAt <= updatedAt);
}
