import { isDeleted } from "../record/entityMeta";
import { distinctTexts } from "../text/distinctTexts";
import { foldText } from "../text/foldText";
import type { Binder, BinderNode } from "./binderNode";

/** Offered to every author, who may write any other. */
export const STATUS_SUGGESTIONS = ["Idea", "Borrador", "En revisión", "Final"] as const;

export type StatusTone = "idea" | "draft" | "review" | "final";

/** The colour in which the outline shows a status. */
export function statusTone(status: string | undefined): StatusTone | null {
  return TONES.get(foldText(status ?? "")) ?? null;
}

/** What is offered while a status is typed. */
export function statusChoices(binder: Binder): readonly string[] {
  return distinctTexts([...STATUS_SUGGESTIONS, ...usedStatuses(binder)]);
}

export function usedStatuses(binder: Binder): readonly string[] {
  return statusesPresent(binder.filter((node) => !isDeleted(node)));
}

export function statusesPresent(nodes: readonly BinderNode[]): readonly string[] {
  return distinctTexts(nodes.map((node) => node.status ?? ""));
}

const TONES = new Map<string, StatusTone>([
  ["idea", "idea"],
  ["borrador", "draft"],
  ["en revision", "review"],
  ["final", "final"],
]);
