import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import { isDeleted } from "../record/entityMeta";
import { isRec, isText } from "../record/storedValues";
import type { SceneContent } from "../scene/sceneContent";
import type { SyncRecordKind } from "./syncConflict";
import { isSoundRecord } from "./syncedFields";

/**
 * What the author has written in a record, to be read beside another version of it: of a map, a diagram or a layout a line for each
 * thing that has words. Nothing when it was deleted, null when it is damaged.
 */
export function writtenIn(kind: SyncRecordKind, text: string, binder: Binder): SceneContent | null {
  if (!isSoundRecord(kind, text)) return null;
  const record = JSON.parse(text);
  if (kind === "doc" && !isDeleted(record)) return record.content;
  const locate = makeLocator(binder);
  const lines = isDeleted(record) ? [] : linesIn(record, (nodeId) => locate(nodeId)?.node.title ?? "");
  return {
    type: "doc",
    content: lines.map((line) => ({ type: "paragraph", content: [{ type: "text", text: line }] })),
  };
}

/** What is tied to a ficha and has no words of its own bears the name of that. */
function linesIn(value: unknown, titleOf: (nodeId: string) => string): readonly string[] {
  if (Array.isArray(value)) return value.flatMap((item) => linesIn(item, titleOf));
  if (!isRec(value)) return [];
  const own = WORDS.flatMap((field) => value[field]).filter((text) => isText(text) && text.trim() !== "");
  const line = own.join(" · ") || (isText(value.nodeId) ? titleOf(value.nodeId) : "");
  const inside = Object.values(value).flatMap((item) => linesIn(item, titleOf));
  return line ? [line, ...inside] : inside;
}

const WORDS = ["term", "aliases", "name", "title", "date", "label", "text", "note"];
