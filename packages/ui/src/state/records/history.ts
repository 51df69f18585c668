import type { EntityMeta } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { Records } from "./records";

/** Takes something back, or makes it again. Gives the step the other way, or null when it could not be taken any more. */
export type Step = () => Step | null;

/** The way back and forth through what the author did to a record. Of each list the last step comes next. */
export interface History {
  /** What the record held after the last change made here. When it holds something else, that came from elsewhere. */
  readonly now?: object | undefined;
  readonly undo: readonly Step[];
  readonly redo: readonly Step[];
  /** Small changes of the same thing join the last step while it is fresh. */
  readonly last?: { readonly key: string; readonly at: number } | undefined;
}

/**
 * The one way back for all that is drawn, record by record, for as long as the project is open. Drawings are replaced,
 * never changed: a step keeps the old one, which shares with the new one whatever stayed the same.
 */
export function createHistory<T extends EntityMeta & Readonly<Record<Field, object>>, Field extends string>(
  { get, set }: Pick<ControllerDeps, "get" | "set">,
  records: Records<T>,
  field: Field,
) {
  const dataOf = (id: string) => records.findLive(id)?.[field];
  const stepsOf = (id: string) => stepsFrom(get().history[id], dataOf(id));
  const keep = (id: string, history: History) => set({ history: { ...get().history, [id]: history } });

  /** Changes under one `key` in quick succession are one step. */
  function edit(id: string, data: T[Field], key?: string): Promise<T | null> {
    const before = dataOf(id);
    if (before) remember(id, backTo(id, before), key, data);
    return records.change(id, (record) => ({ ...record, [field]: data }));
  }

  /** A change that is taken back with something larger, which is remembered once it is done. */
  function part(id: string, data: T[Field]): Promise<T | null> {
    keep(id, { ...stepsOf(id), now: data });
    return records.change(id, (record) => ({ ...record, [field]: data }));
  }

  /**
   * A change that follows from something else is no step, and the steps before it stay. Nor is it saved by itself: it is
   * worked out again wherever the record is opened, and two computers would each have changed it.
   */
  function follow(id: string, data: T[Field]): void {
    const steps = stepsOf(id);
    const record = records.findLive(id);
    if (!record) return;
    records.put({ ...record, [field]: data });
    keep(id, { ...steps, now: data });
  }

  /** Adds a step for what has just been done, be it to the record or to something that shows on it. */
  function remember(id: string, step: Step, key?: string, now: object | undefined = dataOf(id)): void {
    const { undo, last } = stepsOf(id);
    const at = performance.now();
    const isJoined = key !== undefined && key === last?.key && at - last.at < JOIN_MS;
    const steps = isJoined ? undo : [...undo, step].slice(-MAX_STEPS);
    keep(id, { now, undo: steps, redo: [], last: key === undefined ? undefined : { key, at } });
  }

  function backTo(id: string, data: T[Field]): Step {
    return () => {
      const now = dataOf(id);
      void records.change(id, (record) => ({ ...record, [field]: data }));
      return now ? backTo(id, now) : null;
    };
  }

  async function take(id: string, way: "undo" | "redo"): Promise<void> {
    const steps = takeStep(stepsOf(id), way);
    if (!steps) return;
    keep(id, { ...steps, now: dataOf(id) });
    await records.run(async () => {}); // until it is saved
  }

  return {
    edit,
    part,
    follow,
    remember,
    undo: (id: string) => take(id, "undo"),
    redo: (id: string) => take(id, "redo"),
  };
}

export const NO_STEPS: History = { undo: [], redo: [] };
export const MAX_STEPS = 100;
const JOIN_MS = 900;

/** The steps that lead from what a record holds now. No step leads back over what another device drew. */
export function stepsFrom(history: History | undefined, now: object | undefined): History {
  return history?.now === now && history ? history : NO_STEPS;
}

/** Takes the last step of one list, and keeps the way back from it in the other. Null when there was none. */
export function takeStep(steps: History, from: "undo" | "redo"): History | null {
  const back = steps[from].at(-1)?.();
  if (back === undefined) return null;
  const to = from === "undo" ? "redo" : "undo";
  return { ...NO_STEPS, [from]: steps[from].slice(0, -1), [to]: back ? [...steps[to], back] : steps[to] };
}
