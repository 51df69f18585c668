import type { LayoutStyles } from "@marlevo/core";
import { useEffect, useRef, useState } from "react";
import { familiesOf } from "./familiesOf";
import { loadFontsOf } from "./loadFontsOf";

/** What `useFontsOf` gives once the fonts of a book are there that has just been opened. */
export const FIRST_FONTS = 1;

/**
 * Loads the fonts that a book names. It gives another number whenever letters may look different than before,
 * and null until the first fonts are there.
 */
export function useFontsOf(styles: LayoutStyles, version: number): number | null {
  const [loads, setLoads] = useState<number | null>(null);
  const latest = useRef(styles);
  latest.current = styles;
  const families = familiesOf(styles).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: other families, or other letters in them
  useEffect(() => {
    let isLatest = true;
    loadFontsOf(latest.current).then(() => isLatest && setLoads((before) => (before ?? FIRST_FONTS - 1) + 1));
    return () => {
      isLatest = false;
    };
  }, [families, version]);
  return loads;
}
