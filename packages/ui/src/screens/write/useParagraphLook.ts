import { ptToPx, resolveWritingSettings } from "@marlevo/core";
import { type CSSProperties, useMemo } from "react";
import { useProject } from "../../state/useProject";

/** How the author wants to see the text, for the style sheet of the manuscript. */
export function useParagraphLook(): CSSProperties {
  const writing = useProject((state) => state.manifest?.writing);
  return useMemo(() => {
    const { align, sizePt, lineHeight } = resolveWritingSettings(writing).paragraph;
    return {
      "--mlv-write-size": `${ptToPx(sizePt)}px`,
      "--mlv-write-line": lineHeight,
      "--mlv-write-align": align,
    };
  }, [writing]);
}
