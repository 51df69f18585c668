import { useCallback, useSyncExternalStore } from "react";

/** Whether the page needs every line it can get: what stands around it then takes one line for each strip. The style sheets ask the same. */
export function useSmallWindow(): boolean {
  return useWindow("(max-height: 639px), (max-width: 799px)");
}

/** Whether not even the names of the screens fit side by side, nor two columns. */
export function useNarrowWindow(): boolean {
  return useWindow("(max-width: 639px)");
}

function useWindow(query: string): boolean {
  const follow = useCallback(
    (onChange: () => void) => {
      const window = matchMedia(query);
      window.addEventListener("change", onChange);
      return () => window.removeEventListener("change", onChange);
    },
    [query],
  );
  return useSyncExternalStore(follow, () => matchMedia(query).matches);
}
