import type { FrameView } from "@marlevo/layout-engine";
import { useMemo } from "react";
import { mmBox } from "../pages/mmBox";
import { useLabels } from "../workspace/labels";
import "./CutOffMark.css";
import { isCutOff } from "./isCutOff";

/** Over a frame with more text than it shows, which would be missing on paper. */
export function CutOffMark({ view }: { readonly view: FrameView }) {
  const { frameCutOff } = useLabels();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a page makes its views anew whenever it is drawn
  const isCut = useMemo(() => isCutOff(view), [JSON.stringify(view)]);
  return isCut && <div role="img" aria-label={frameCutOff} className="mlv-cut-off" style={mmBox(view)} />;
}
