import { type FillFrames, type Flow, type FlowPlan, flowText, type PreparedBlock } from "@marlevo/layout-engine";
import { fillFrames } from "./fillFrames";

/** Lays the whole text into its places at once. Whatever an earlier flow with the same fonts already tells is not measured again. */
export function measureFlow(
  blocks: readonly PreparedBlock[],
  plan: FlowPlan,
  earlier?: Flow,
  fill: FillFrames = fillFrames,
): Flow {
  const steps = flowText(blocks, plan, fill, earlier);
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
  }
}
