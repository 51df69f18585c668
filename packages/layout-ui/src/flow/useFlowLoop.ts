import type { LayoutBundle, LayoutStyles } from "@marlevo/core";
import {
  type Flow,
  type FlowPlan,
  flowPlan,
  flowText,
  isSamePlan,
  type ManuscriptSource,
  prepareInSteps,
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
      whole: { flow: shown, fonts: FIRST_FONTS },
      settled: { flow: settled, fonts: FIRST_FONTS },
      loop: { flow: shown, isFlowing: false, source: null },
    };
  });
  const text = useMemo(
    () => (source && fonts !== null ? { source, styles, plan, fonts, isWriting } : null),
    [source, styles, plan, fonts, isWriting],
  );
  let run = kept;
  if (text && text !== run.text && !isOnFirstWay(run, text)) {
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
  readonly steps: Generator<Flow, Flow> | null;
  /** The last flow that came to its end. One that was overtaken left old and new pages side by side, and tells nothing. */
  readonly whole: WholeFlow;
  /** The last one that a new measurement would give too. */
  readonly settled: WholeFlow;
  readonly loop: FlowLoop;
}

interface WholeFlow {
  readonly flow: Flow;
  readonly fonts: number;
}

interface FlowText {
  readonly source: ManuscriptSource;
  readonly styles: LayoutStyles;
  readonly plan: FlowPlan;
  readonly fonts: number;
  readonly isWriting: boolean;
}

/**
 * A book that was just opened comes to its end first: there is no earlier flow yet, so each letter typed meanwhile would send
 * it back to its first page, and the author's own page would show none of them.
 */
function isOnFirstWay({ text, whole, loop }: FlowRun, next: FlowText): boolean {
  const isSameBook = text?.styles === next.styles && text.plan === next.plan && text.fonts === next.fonts;
  return loop.isFlowing && whole.flow.slots.length === 0 && isSameBook;
}

function begin(text: FlowText, before: FlowRun): FlowRun {
  const { source, styles, plan, fonts, isWriting } = text;
  const last = isWriting ? before.whole : before.settled;
  const earlier = last.fonts === fonts ? last.flow : nothingIn(plan);
  const fill = isWriting ? fillFramesAsShown(before.loop.flow) : fillFrames;
  const steps = prepareAndFlow();
  return goOn({ ...before, text, steps }, FIRST_STEP_MS, FIRST_STEPS);

  function* prepareAndFlow(): Generator<Flow, Flow> {
    const preparing = prepareInSteps(source, styles);
    let step = preparing.next();
    for (; !step.done; step = preparing.next()) yield before.loop.flow; // until then the pages stay as they are
    return yield* flowText(step.value, plan, fill, earlier);
  }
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
  const { value: flow, done } = step;
  if (!done) return { ...run, loop: { ...loop, flow: withOldPages(flow, loop.flow), isFlowing: true } };
  const whole = { flow, fonts: text.fonts };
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
function nextOf(steps: Generator<Flow, Flow>): IteratorResult<Flow, Flow> | null {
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

/** Most edits of a layout leave the places for its text alone. */
function useSamePlan(plan: FlowPlan): FlowPlan {
  const [kept, setKept] = useState(plan);
  if (kept === plan || isSamePlan(kept, plan)) return kept;
  setKept(plan);
  return plan;
}
