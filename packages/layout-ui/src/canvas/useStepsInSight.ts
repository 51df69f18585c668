import { isSame, type LayoutBundle } from "@marlevo/core";
import {
  type Flow,
  locateCaret,
  type ManuscriptBlock,
  type ManuscriptSource,
  pageOfSlot,
  type StoryCaret,
} from "@marlevo/layout-engine";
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
    const change = bundle === before ? changeInText(flow, read, source) : changeOnPages(before.pages, bundle.pages);
    left.current = null;
    if (!change) return;
    const find = (part = "") => ground.current?.querySelector(`[data-page="${change.page + 1}"]${part}`);
    if (find()) turning.activate(change.page);
    else turning.goTo(change.page);
    requestAnimationFrame(() => {
      const place = find(change.part) ?? find();
      place?.scrollIntoView({ block: "nearest", inline: "nearest" });
    });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another one is what a step has made
  useEffect(() => follow(), [bundle, source]);

  const step = (take: () => void) => () => {
    left.current = { bundle, source };
    take();
  };
  return { ...history, onUndo: step(history.onUndo), onRedo: step(history.onRedo) };
}

interface Change {
  readonly page: number;
  /** Finds it on the page. */
  readonly part: string;
}

function changeInText(flow: Flow, before: Shown["source"], after: Shown["source"]): Change | null {
  const [old, blocks] = [before?.blocks ?? [], after?.blocks ?? []];
  const index = blocks.findIndex((block, place) => !isSame(block, old[place]));
  const block = blocks.at(index); // where the last one is gone, the one before it
  if (!block) return null;
  const [text, oldText] = [lettersOf(block), lettersOf(old[index])];
  const changed = text.findIndex((letter, place) => letter !== oldText[place]);
  const offset = (changed < 0 ? text.length : changed) as StoryCaret["offset"];
  const found = locateCaret(flow, { blockId: block.id, offset });
  return found && { page: pageOfSlot(flow.plan, found.slot), part: ` [data-block="${block.id}"]` };
}

function lettersOf(block: ManuscriptBlock | undefined): readonly string[] {
  return (block?.text ?? []).flatMap(({ text }) => text.split(""));
}

function changeOnPages(before: LayoutBundle["pages"], after: LayoutBundle["pages"]): Change | null {
  const changed = after.findIndex((page, index) => page !== before[index]);
  if (changed < 0 && after.length >= before.length) return null;
  const page = changed < 0 ? after.length - 1 : changed;
  const frame = after[page]?.frames.find((it) => !before[page]?.frames.includes(it));
  return { page, part: ` [data-frame="${frame?.id}"]` };
}
