/**
 * The way back and forth through a drawing that is only ever replaced, never changed:
 * each step is the old value, and all that a change left alone is shared between the steps.
 */
export interface EditHistory<Data> {
  /** Oldest first. */
  readonly past: readonly Data[];
  /** The last one undone is the last. */
  readonly future: readonly Data[];
  /** Small changes of the same thing join the last step while it is fresh. */
  readonly last?: { readonly key: string; readonly at: number } | undefined;
}

export const NO_HISTORY: EditHistory<never> = { past: [], future: [] };

export const MAX_STEPS = 100;

/** A change under a key that follows another one within this time belongs to the same step. */
export const JOIN_MS = 900;

interface Edit<Data> {
  readonly before: Data;
  readonly after: Data;
  /** Names the control and what it changes, such as a slider that is being moved. Without it each change is a step. */
  readonly key?: string | undefined;
  /** In milliseconds. */
  readonly at: number;
}

/** The same history when nothing changed. */
export function rememberEdit<Data>(history: EditHistory<Data>, edit: Edit<Data>): EditHistory<Data> {
  const { before, after, key, at } = edit;
  if (isSame(before, after)) return history;
  const { last } = history;
  const joined = key !== undefined && last?.key === key && at - last.at < JOIN_MS;
  return {
    past: joined ? history.past : [...history.past, before].slice(-MAX_STEPS),
    future: [],
    last: key === undefined ? undefined : { key, at },
  };
}

interface EditStep<Data> {
  readonly data: Data;
  readonly history: EditHistory<Data>;
}

/** What was there before the last change. The next change is a new step, whatever its key. */
export function undoEdit<Data>({ past, future }: EditHistory<Data>, now: Data): EditStep<Data> | undefined {
  if (past.length === 0) return undefined;
  return { data: past[past.length - 1] as Data, history: { past: past.slice(0, -1), future: [...future, now] } };
}

export function redoEdit<Data>({ past, future }: EditHistory<Data>, now: Data): EditStep<Data> | undefined {
  if (future.length === 0) return undefined;
  return { data: future[future.length - 1] as Data, history: { past: [...past, now], future: future.slice(0, -1) } };
}

/** Whether two values say the same. What they share is not looked through. */
function isSame(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== "object" || typeof b !== "object" || !a || !b || Array.isArray(a) !== Array.isArray(b)) return false;
  const [left, right] = [a, b] as readonly Record<string, unknown>[];
  const keys = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...keys].every((key) => isSame(left?.[key], right?.[key]));
}
