import type { Board } from "../boards/board";
import type { LayoutRecord } from "../layout/layoutRecord";
import { createMeta, isDeleted } from "../record/entityMeta";
import { isSame } from "../record/isSame";
import { cutTo } from "../text/cleanLine";
import type { SyncRecordKind } from "./syncConflict";
import { isSoundRecord } from "./syncedFields";

export const MAX_NAME = 200;
const SUFFIX = " (copia en conflicto)";

/** Whether what lost a conflict can stand beside what was kept, where the author sees it: maps, diagrams and layouts do. */
export function standsBeside(kind: SyncRecordKind, lost: string, kept: string): boolean {
  if ((kind !== "board" && kind !== "layout") || !isSoundRecord(kind, lost)) return false;
  const [record, other] = [lost, kept].map((text) => ({ ...JSON.parse(text), rev: 0, updatedAt: "" }));
  return !isDeleted(record) && !isSame(record, other);
}

/** As a record of its own. */
export function copyBeside(lost: string, id: string, now: Date): Board | LayoutRecord {
  const record = JSON.parse(lost) as Board | LayoutRecord;
  const named = (name: string) => cutTo(name, MAX_NAME - SUFFIX.length) + SUFFIX;
  const meta = createMeta(now, id);
  if ("name" in record) return { ...record, ...meta, name: named(record.name) };
  const { bundle, title } = record;
  return { ...record, ...meta, title: named(title), bundle: { ...bundle, document: { ...bundle.document, id } } };
}
