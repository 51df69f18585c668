import { useSyncExternalStore } from "react";

/** How many points of the screen make a pixel of the window. It changes with the window's zoom, and from screen to screen. */
export function usePixelRatio(): number {
  return useSyncExternalStore(subscribe, () => devicePixelRatio);
}

/** A query only tells that the ratio is no longer the one it asks for, so each change needs the next query. */
function subscribe(onChange: () => void): () => void {
  let query: MediaQueryList | undefined;
  const follow = () => {
    query = matchMedia(`(resolution: ${devicePixelRatio}dppx)`);
    query.addEventListener("change", change, { once: true });
  };
  const change = () => {
    follow();
    onChange();
  };
  follow();
  return () => query?.removeEventListener("change", change);
}
