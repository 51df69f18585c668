import type { BinderNode } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { childrenOf } from "../binder/lookups";
import { replaceNode } from "../binder/replaceNode";
import { openFolderOf } from "../binder/trash";
import { touch } from "../record/entityMeta";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { DocumentRecord, ProjectManifest } from "../store/records";
import { toFileText } from "../store/storedJson";
import type { SyncConflict, SyncConflictChoice } from "./syncConflict";
import { readSyncedFields } from "./syncedFields";

/** The texts of both sides as they are now, and not when the conflict was found. */
export interface PresentTexts {
  readonly local: string;
  readonly cloud: string;
}

export interface Settlement {
  /** For the record's own file, with a revision above both sides. */
  readonly kept: string;
  /** What would be found nowhere any more. */
  readonly lost: readonly { readonly text: string; readonly label: string }[];
}

export function settleConflict(
  conflict: SyncConflict,
  choice: SyncConflictChoice,
  { local, cloud }: PresentTexts,
  now: Date,
): Settlement {
  const winner = choice === "keep-cloud" ? cloud : local;
  const isCopied = choice === "keep-both" && conflict.kind === "doc";
  const lost = [
    { text: local, label: "Respaldo local (conflicto resuelto)" },
    { text: cloud, label: FROM_CLOUD },
    // The author may have read this one, and another device has replaced it since.
    { text: conflict.cloudPayload, label: FROM_CLOUD },
  ].filter(({ text }, i, all) => {
    const isKept = text === winner || (isCopied && text === cloud);
    return !isKept && all.findIndex((other) => other.text === text) === i;
  });
  const rev = Math.max(...[local, cloud].map((text) => readSyncedFields(conflict.kind, text).rev)) + 1;
  return { kept: toFileText({ ...JSON.parse(winner), rev, updatedAt: now.toISOString() }), lost };
}

const FROM_CLOUD = "Respaldo de nube (conflicto resuelto)";

/** The cloud's text as a scene of its own, right after the one that it was written for. */
export function copyFromCloud(
  { cloudPayload }: Pick<SyncConflict, "cloudPayload">,
  id: string,
  now: Date,
): DocumentRecord {
  const { content } = JSON.parse(cloudPayload) as DocumentRecord;
  return { ...newDocumentRecord(id, content, now), rev: 1 };
}

/** A scene that lies in the trash, or is gone from the outline, has its copy at the end of its section. */
export function withCopyNode(
  manifest: ProjectManifest,
  { nodeId, title }: Pick<SyncConflict, "nodeId" | "title">,
  id: string,
  now: Date,
): ProjectManifest {
  const { binder } = manifest;
  if (binder.some((node) => node.id === id)) return manifest; // made before the settling was cut short
  const scene = binder.find((node) => node.id === nodeId);
  const parentId = openFolderOf(binder, nodeId ?? "").id;
  const place = childrenOf(binder, parentId).findIndex((node) => node.id === nodeId);
  const made = createNode(binder, { id, kind: "text", title, parentId, index: place < 0 ? undefined : place + 1 }, now);
  const { words, loreKind } = scene ?? ({} as Partial<BinderNode>);
  const node = { ...made.node, ...(words !== undefined && { words }), ...(loreKind && { loreKind }) };
  return touch({ ...manifest, binder: replaceNode(made.binder, node) }, now);
}
