import { type CSSProperties, useLayoutEffect, useState } from "react";

const taken = new Set<number>();

/** The style of something that floats, as long as it is there: what opens last lies on top. */
export function useTopmost(): CSSProperties {
  const [height] = useState(() => Math.max(0, ...taken) + 1);
  useLayoutEffect(() => {
    taken.add(height);
    return () => void taken.delete(height);
  }, [height]);
  return { zIndex: `calc(var(--mlv-z-popover) + ${height})` };
}
