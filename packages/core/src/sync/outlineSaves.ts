import { isRev, type RecordVersion } from "../record/entityMeta";
import { newId } from "../record/id";
import { isRec, isText, listOf } from "../record/storedValues";

/** A save of the outline, as the last one in a line of saves of which each was made from the one before. */
export interface OutlineSave {
  readonly line: string;
  readonly rev: number;
}

/** What tells one save of the outline from all others, and what it was made from. */
export interface SavedOutline extends RecordVersion {
  /** This save, then the last one of every other line that it holds, the latest first. */
  readonly saves?: readonly OutlineSave[];
}

/** Whether an outline holds all that another one held, as it was or as it was changed since. */
export function isMadeFrom(outline: SavedOutline, past: SavedOutline): boolean {
  const [last] = savesIn(past);
  return savesIn(outline).some(({ line, rev }) => line === last?.line && rev >= last.rev);
}

/**
 * For an outline that is about to be written with this revision. It goes on with the line of the `last` save made here, unless
 * somebody has put another outline in that one's place.
 */
export function withSave<T extends SavedOutline>(outline: T, rev: number, last?: OutlineSave): T {
  const saves = savesIn({ ...outline, rev: rev - 1 });
  const isOnwards = last && last.rev < rev && saves.some((save) => save.line === last.line && save.rev === last.rev);
  const save = { line: isOnwards ? last.line : newId(), rev };
  return { ...outline, saves: [save, ...saves.filter(({ line }) => line !== save.line)].slice(0, LINES_KNOWN) };
}

/** Of an outline that was made from both. */
export function joinSaves(a: SavedOutline, b: SavedOutline): readonly OutlineSave[] {
  const all = [...savesIn(a), ...savesIn(b)].sort((one, other) => other.rev - one.rev);
  return all.filter(({ line }, place) => all.findIndex((save) => save.line === line) === place).slice(0, LINES_KNOWN);
}

export function readSaves(stored: unknown): readonly OutlineSave[] | undefined {
  const saves = listOf(stored).filter(isSave).slice(0, LINES_KNOWN);
  return saves.length > 0 ? saves : undefined;
}

/** An older version of the program does not name its own save. Then its time does. */
function savesIn({ rev, updatedAt, saves = [] }: SavedOutline): readonly OutlineSave[] {
  return saves[0] && saves[0].rev >= rev ? saves : [{ line: updatedAt, rev }, ...saves];
}

function isSave(stored: unknown): stored is OutlineSave {
  return isRec(stored) && isText(stored.line) && isRev(stored.rev);
}

/** Two computers that write in turns begin one each time. */
const LINES_KNOWN = 20;
