import { useSyncExternalStore } from "react";

/** Small, or zoomed in. The style sheets ask the same. */
const SMALL = "(max-height: 639px), (max-width: 799px)";

/** Whether the page needs every line it can get: what stands around it then takes one line for each strip. */
export function useSmallWindow(): boolean {
  return useSyncExternalStore(follow, () => matchMedia(SMALL).matches);
}

function follow(onChange: () => void): () => void {
  const small = matchMedia(SMALL);
  small.addEventListener("change", onChange);
  return () => small.removeEventListener("change", onChange);
}
