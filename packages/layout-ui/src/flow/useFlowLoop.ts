import type { LayoutBundle, LayoutStyles } from "@marlevo/core";
import {
  beginsPage,
  type FillFrames,
  type Flow,
  type FlowPlace,
  type FlowPlan,
  type FlowSlot,
  flowPlan,
  flowText,
  indexOfBlock,
  isSamePlan,
  isSameSize,
  type ManuscriptSource,
  placeAfter,
  prepareInSteps,
  sameEnds,
  sizeOfSlot,
} from "@marlevo/layout-engine";
import { useEffectEvent, useLayoutEffect, useMemo, useState } from "react";
import { FIRST_FONTS } from "../fonts/useFontsOf";
import { fillFrames, fillFramesAsShown } from "./fillFrames";

export interface FlowLoop {
  /** What the pages show. While the text flows anew, the pages it hasn't reached keep their old text. */
  readonly flow: Flow;
  readonly isFlowing: boolean;
  /** The text of the last flow that came to its end. */
  readonly source: ManuscriptSource | null;
}

interface FlowInput {
  readonly bundle: LayoutBundle;
  /** null while the book is being read. */
  readonly source: ManuscriptSource | null;
  /** Another number whenever letters may look different; null until the fonts are there. */
  readonly fonts: number | null;
  /** Whether the author is writing on the pages. Lines above the caret move only once the writing ends. */
  readonly isWriting: boolean;
  readonly onFlowed: (flow: Flow) => void;
}

/**
 * Lays the text out again whenever it, the styles or the places for it change. The pages around a change are measured while
 * it is being drawn, so a letter typed on a page never waits and is drawn once; the rest follows between two frames.
 */
export function useFlowLoop({ bundle, source, fonts, isWriting, onFlowed }: FlowInput): FlowLoop {
  const plan = useSamePlan(flowPlan(bundle));
  const { styles } = bundle;
  const [kept, setRun] = useState<FlowRun>(() => {
    const nothing = nothingIn(plan);
    const { shown, settled } = lastFlows.get(styles) ?? { shown: nothing, settled: nothing };
    return {
      text: null,
      steps: null,
      filled: nothing,
      whole: { flow: shown, styles, fonts: FIRST_FONTS },
      settled: { flow: settled, styles, fonts: FIRST_FONTS },
      loop: { flow: shown, isFlowing: false, source: null },
    };
  });
  const text = useMemo(
    () => (source && fonts !== null ? { source, styles, plan, fonts, isWriting } : null),
    [source, styles, plan, fonts, isWriting],
  );
  let run = kept;
  if (text && text !== run.text) {
    run = begin(text, run);
    setRun(run);
  }

  const tellFlowed = useEffectEvent(onFlowed);
  useLayoutEffect(() => {
    if (run.loop.source) tellFlowed(run.whole.flow);
  }, [run.whole, run.loop.source]);

  useLayoutEffect(() => {
    if (!run.loop.isFlowing) return;
    const shownAt = performance.now();
    const flowOn = () => {
      const next = goOn(run, STEP_MS);
      if (!next.loop.isFlowing || performance.now() - shownAt > SHOW_MS) setRun(next);
      else timer = window.setTimeout(flowOn);
    };
    let timer = window.setTimeout(flowOn);
    return () => clearTimeout(timer);
  }, [run]);

  return run.loop;
}

/** A text on its way onto the pages. */
interface FlowRun {
  readonly text: FlowText | null;
  readonly steps: Generator<FlowStep, Flow> | null;
  /** The pages that it has reached. */
  readonly filled: Flow;
  /** The last flow that came to its end. One that was overtaken left old and new pages side by side, and tells nothing. */
  readonly whole: WholeFlow;
  /** The last one that a new measurement would give too. */
  readonly settled: WholeFlow;
  readonly loop: FlowLoop;
}

interface FlowStep {
  readonly filled: Flow;
  /** With the old pages behind them. */
  readonly shown: Flow;
}

interface WholeFlow extends Pick<FlowText, "styles" | "fonts"> {
  readonly flow: Flow;
}

interface FlowText {
  readonly source: ManuscriptSource;
  readonly styles: LayoutStyles;
  readonly plan: FlowPlan;
  readonly fonts: number;
  readonly isWriting: boolean;
}

function begin(text: FlowText, before: FlowRun): FlowRun {
  const { source, styles, plan, isWriting } = text;
  const earlier = earlierFor(text, before);
  const fill = isWriting ? fillFramesAsShown(before.loop.flow) : fillFrames;
  const steps = prepareAndFlow();
  return goOn({ ...before, text, steps, filled: nothingIn(plan) }, FIRST_STEP_MS, FIRST_STEPS);

  function* prepareAndFlow(): Generator<FlowStep, Flow> {
    const preparing = prepareInSteps(source, styles);
    let step = preparing.next();
    // Until then the pages stay as they are.
    for (; !step.done; step = preparing.next()) yield { filled: nothingIn(plan), shown: before.loop.flow };
    let old = before.loop.flow;
    const typedSlot = before.loop.isFlowing ? slotOfChange(old, before.text?.source, source) : -1;
    const flowing = flowText(step.value, plan, fill, earlier);
    for (;;) {
      const { done, value } = flowing.next();
      if (done) return value;
      if (old === before.loop.flow && typedSlot >= value.slots.length) old = refilled(old, typedSlot, value, fill);
      yield { filled: value, shown: withOldPages(value, old) };
    }
  }
}

/**
 * What the pages held last. It tells nothing once they have another format, and the whole book is laid out anew: whoever types
 * then goes on from the pages reached so far, or each letter would begin with the first one again.
 */
function earlierFor(text: FlowText, { text: before, filled, whole, settled }: FlowRun): Flow {
  const last = text.isWriting ? whole : settled;
  const looksAlike = (other: Pick<FlowText, "styles" | "fonts">, { plan, slots }: Flow) =>
    other.styles === text.styles &&
    other.fonts === text.fonts &&
    isSameSize(plan.rest, text.plan.rest) &&
    slots.length > 0;
  if (looksAlike(last, last.flow)) return last.flow;
  if (before && looksAlike(before, filled) && (text.isWriting || !before.isWriting)) return filled;
  return last.fonts === text.fonts ? last.flow : nothingIn(text.plan);
}

function goOn(run: FlowRun, budgetMs: number, leastSteps = 1): FlowRun {
  const { text, steps, loop } = run;
  if (!text || !steps) return run;
  const start = performance.now();
  let step = nextOf(steps);
  for (let count = 1; step && !step.done && (count < leastSteps || performance.now() - start < budgetMs); count++) {
    step = nextOf(steps);
  }
  if (!step) return { ...run, loop: { ...loop, isFlowing: false } };
  if (!step.done) {
    const { filled, shown } = step.value;
    return { ...run, filled, loop: { ...loop, flow: shown, isFlowing: true } };
  }
  const flow = step.value;
  const whole = { flow, styles: text.styles, fonts: text.fonts };
  const settled = text.isWriting ? run.settled : whole;
  lastFlows.set(text.styles, { shown: flow, settled: settled.flow });
  return { ...run, whole, settled, loop: { flow, isFlowing: false, source: text.source } };
}

/** A frame of the screen has 16 ms, and the pages are still to be drawn in it. */
const FIRST_STEP_MS = 4;
/** A word that no longer fits on its page is on the next one at once, and not on both or none. */
const FIRST_STEPS = 2;
const STEP_MS = 8;
/** Drawing takes as long as a step does, so most of them go by unseen. */
const SHOW_MS = 200;

/** A book that is opened again shows its pages at once, and only what changed meanwhile is measured. */
const lastFlows = new WeakMap<LayoutStyles, { readonly shown: Flow; readonly settled: Flow }>();

/** The text stays as it was when it can't be laid out; whoever looks after errors hears of it. */
function nextOf<Step, Result>(steps: Generator<Step, Result>): IteratorResult<Step, Result> | null {
  try {
    return steps.next();
  } catch (error) {
    reportError(error);
    return null;
  }
}

function nothingIn(plan: FlowPlan): Flow {
  return { blocks: [], plan, slots: [] };
}

function withOldPages(flow: Flow, { slots }: Flow): Flow {
  return slots.length > flow.slots.length
    ? { ...flow, slots: [...flow.slots, ...slots.slice(flow.slots.length)] }
    : flow;
}

/** The first of the shown places that holds what was changed; -1 where none does. */
function slotOfChange({ slots }: Flow, before: ManuscriptSource | undefined, { blocks }: ManuscriptSource): number {
  const changed = before && blocks[sameEnds(before.blocks, blocks).head];
  return changed ? slots.findIndex((slot) => slot.some(({ block }) => block.id === changed.id)) : -1;
}

/** An old page with today's text, and the next one, onto which a word may go over: the author is typing there. */
function refilled(old: Flow, first: number, { blocks, plan }: Flow, fill: FillFrames): Flow {
  const [start] = old.slots[first] ?? [];
  if (!start) return old;
  let place: FlowPlace = { block: indexOfBlock(blocks, start.block.id), offset: start.start };
  const slots: FlowSlot[] = [];
  for (let block = blocks[place.block]; block && slots.length < 2; block = blocks[place.block]) {
    if (slots.length > 0 && place.offset === 0 && beginsPage(block.style)) break;
    const index = first + slots.length;
    const [slot = []] = fill(blocks, place, sizeOfSlot(plan, index), 1, index);
    slots.push(slot);
    place = placeAfter(place, slot);
  }
  return { ...old, slots: old.slots.toSpliced(first, slots.length, ...slots) };
}

/** Most edits of a layout leave the places for its text alone. */
function useSamePlan(plan: FlowPlan): FlowPlan {
  const [kept, setKept] = useState(plan);
  if (kept === plan || isSamePlan(kept, plan)) return kept;
  setKept(plan);
  return plan;
}
