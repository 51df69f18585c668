import type { Board } from "../boards/board";
import type { LayoutRecord } from "../layout/layoutRecord";
import { seededRand } from "../magic/seededRand";
import type { Note } from "../notes/note";
import { createMeta, isDeleted } from "../record/entityMeta";
import { newIdBeside } from "../record/id";
import { isSame } from "../record/isSame";
import { cutTo } from "../text/cleanLine";
import type { SyncRecordKind } from "./syncConflict";
import { isSoundRecord } from "./syncedFields";

export const MAX_NAME = 200;
const SUFFIX = " (copia en conflicto)";

/** Whether what lost a conflict can stand beside what was kept, where the author sees it: a scene has versions for that. */
export function standsBeside(kind: SyncRecordKind, lost: string, kept: string): boolean {
  if (!BESIDE.has(kind) || !isSoundRecord(kind, lost)) return false;
  return !isDeleted(JSON.parse(lost)) && !isSameRecord(lost, kept);
}

const BESIDE: ReadonlySet<SyncRecordKind> = new Set(["board", "layout", "note"]);

/** Whether one of these new files stands beside another, and does not hold what both said. */
export function hasCopyBeside(relPaths: readonly string[]): boolean {
  return relPaths.some((relPath) => /^(?:docs|lore|layout)\//.test(relPath));
}

/** However often it was saved. */
export function isSameRecord(text: string, other: string): boolean {
  const [record, present] = [text, other].map((each) => ({ ...JSON.parse(each), rev: 0, updatedAt: "" }));
  return isSame(record, present);
}

/** For what several computers may put beside a record at once: the same text gets the same id on each of them. */
export function idOfCopy(id: string, text: string): string {
  return newIdBeside(id, seededRand(id + text).next);
}

/** What comes beside such a copy is called the same, and not a copy of a copy. */
export function nameBeside(name: string): string {
  return name.endsWith(SUFFIX) ? name : cutTo(name, MAX_NAME - SUFFIX.length) + SUFFIX;
}

/** As a record of its own. A note has no name to tell it by. */
export function copyBeside(lost: string, id: string, now: Date): Board | LayoutRecord | Note {
  const record = JSON.parse(lost) as Board | LayoutRecord | Note;
  const meta = createMeta(now, id);
  if ("text" in record) return { ...record, ...meta };
  if ("name" in record) return { ...record, ...meta, name: nameBeside(record.name) };
  const { bundle, title } = record;
  return { ...record, ...meta, title: nameBeside(title), bundle: { ...bundle, document: { ...bundle.document, id } } };
}
