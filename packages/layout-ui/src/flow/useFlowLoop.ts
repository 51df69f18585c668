import type { LayoutBundle, LayoutStyles } from "@marlevo/core";
import {
  type Flow,
  type FlowPlan,
  flowPlan,
  flowText,
  isSamePlan,
  type ManuscriptSource,
  prepareBlocks,
} from "@marlevo/layout-engine";
import { useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { FIRST_FONTS } from "../fonts/useFontsOf";
import { fillFrames } from "./fillFrames";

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
  readonly onFlowed: (flow: Flow) => void;
}

/**
 * Lays the text out again whenever it, the styles or the places for it change. The pages around a change are there in the
 * very frame that shows the change, so a letter typed on a page never waits; the rest follows between two frames.
 */
export function useFlowLoop({ bundle, source, fonts, onFlowed }: FlowInput): FlowLoop {
  const plan = useSamePlan(flowPlan(bundle));
  const { styles } = bundle;
  const [loop, setLoop] = useState<FlowLoop>(() => ({
    flow: lastFlows.get(styles) ?? nothingIn(plan),
    isFlowing: false,
    source: null,
  }));
  const last = useRef<{ readonly flow: Flow; readonly fonts: number }>({ flow: loop.flow, fonts: FIRST_FONTS });
  const tellFlowed = useEffectEvent(onFlowed);

  useLayoutEffect(() => {
    if (!source || fonts === null) return;
    // A flow that was overtaken left old and new pages side by side, so only a whole one tells what can be kept.
    const earlier = last.current.fonts === fonts ? last.current.flow : nothingIn(plan);
    const steps = flowText(prepareBlocks(source, styles), plan, fillFrames, earlier);
    let timer = 0;
    let shownAt = Number.NEGATIVE_INFINITY;

    const flowOn = (budgetMs: number) => {
      const start = performance.now();
      let step = nextOf(steps);
      while (step && !step.done && performance.now() - start < budgetMs) step = nextOf(steps);
      if (!step) return setLoop((before) => ({ ...before, isFlowing: false }));
      const { value: flow, done } = step;
      if (done) {
        last.current = { flow, fonts };
        lastFlows.set(styles, flow);
        setLoop({ flow, isFlowing: false, source });
        tellFlowed(flow);
        return;
      }
      if (performance.now() - shownAt > SHOW_MS) {
        setLoop((before) => ({ ...before, flow: withOldPages(flow, before.flow), isFlowing: true }));
        shownAt = performance.now();
      }
      timer = window.setTimeout(flowOn, 0, STEP_MS);
    };
    flowOn(FIRST_STEP_MS);
    return () => clearTimeout(timer);
  }, [source, styles, plan, fonts]);

  return loop;
}

/** A frame of the screen has 16 ms, and the pages are still to be drawn in it. */
const FIRST_STEP_MS = 4;
const STEP_MS = 8;
/** Drawing takes as long as a step does, so most of them go by unseen. */
const SHOW_MS = 200;

/** A book that is opened again shows its pages at once, and only what changed meanwhile is measured. */
const lastFlows = new WeakMap<LayoutStyles, Flow>();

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
