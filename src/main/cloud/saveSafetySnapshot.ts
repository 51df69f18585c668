import { type ForeignFiles, newId, toFileText } from "@marlevo/core";

/** Puts a scene's text among its versions, where the author finds it and no later copy pushes it out. */
export async function saveSafetySnapshot(
  foreign: ForeignFiles,
  nodeId: string,
  payload: string,
  label: string,
  now: Date,
): Promise<void> {
  const document = JSON.parse(payload);
  const ref = { id: newId(), documentId: nodeId, createdAt: now.toISOString(), rev: document.rev, label };
  await foreign.replaceText(`snapshots/${nodeId}/${ref.id}.json`, null, toFileText({ ref, document }));
}
