import { isSame, type LayoutBundle } from "@marlevo/core";
import { type Flow, type ManuscriptSource, pageOfSlot } from "@marlevo/layout-engine";
import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import type { LayoutHistory } from "../tools/useCanvasKeys";
import type { PageTurning } from "./usePageTurning";

interface Shown {
  readonly bundle: LayoutBundle;
  /** null until there is a text. */
  readonly source: ManuscriptSource | null;
}

/** Whatever a step back or forth changes is brought into sight. The text of a scene follows a moment later. */
export function useStepsInSight(
  ground: RefObject<HTMLElement | null>,
  history: LayoutHistory,
  { bundle, source }: Shown,
  flow: Flow,
  turning: Pick<PageTurning, "goTo" | "activate">,
): LayoutHistory {
  const left = useRef<Shown>(null);
  const follow = useEffectEvent(() => {
    if (!left.current) return;
    const { bundle: before, source: read } = left.current;
    const page = bundle === before ? pageOfChange(flow, read, source) : changedPage(before.pages, bundle.pages);
    left.current = null;
    if (page === undefined) return;
    const sheet = ground.current?.querySelector(`[data-page="${page + 1}"]`);
    if (!sheet) return turning.goTo(page);
    turning.activate(page);
    sheet.scrollIntoView({ block: "nearest", inline: "nearest" });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another one is what a step has made
  useEffect(() => follow(), [bundle, source]);

  const step = (take: () => void) => () => {
    left.current = { bundle, source };
    take();
  };
  return { ...history, onUndo: step(history.onUndo), onRedo: step(history.onRedo) };
}

function pageOfChange({ slots, plan }: Flow, before: Shown["source"], after: Shown["source"]): number | undefined {
  const block = after && (changedBlock(before?.blocks ?? [], after.blocks) ?? after.blocks.at(-1));
  const slot = slots.findIndex((slices) => slices.some((slice) => slice.block.id === block?.id));
  return slot < 0 ? undefined : pageOfSlot(plan, slot);
}

function changedBlock(before: ManuscriptSource["blocks"], after: ManuscriptSource["blocks"]) {
  return after.find((block, index) => !isSame(block, before[index]));
}

function changedPage(before: LayoutBundle["pages"], after: LayoutBundle["pages"]): number | undefined {
  const changed = after.findIndex((page, index) => page !== before[index]);
  if (changed >= 0) return changed;
  return after.length < before.length ? after.length - 1 : undefined;
}
