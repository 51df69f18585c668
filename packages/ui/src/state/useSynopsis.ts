import { type BinderNode, joinSynopses } from "@marlevo/core";
import { PROSE_WAITS_MS, useDraft } from "@marlevo/kit";
import { useController } from "./useProject";

/** For a box with the synopsis of a node. What another computer writes of it meanwhile stays beside what is typed here. */
export function useSynopsis({ id, synopsis = "" }: BinderNode) {
  const { store, setNodeInfo } = useController();
  function save(typed: string, before: string): void {
    const { synopsis: now = "" } = store.getState().manifest?.binder.find((node) => node.id === id) ?? {};
    setNodeInfo(id, { synopsis: now === before ? typed : (joinSynopses(before, typed, now) ?? "") });
  }
  return useDraft<HTMLTextAreaElement>(synopsis, save, PROSE_WAITS_MS);
}
