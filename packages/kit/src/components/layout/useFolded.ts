import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";

/** How many of its last groups a line has no room for. The line itself must not wrap. */
export function useFolded(line: RefObject<HTMLElement | null>, groups = 1): number {
  const [folded, setFolded] = useState(0);
  const needed = useRef<number[]>([]); // the width that was too little, by how many groups were folded then

  const measure = useEffectEvent(() => {
    if (!line.current) return;
    const { clientWidth, scrollWidth } = line.current;
    if (scrollWidth > clientWidth) needed.current[folded] = scrollWidth;
    let next = 0;
    while (next < groups && (needed.current[next] ?? 0) > clientWidth) next++;
    setFolded(next);
  });

  useLayoutEffect(() => measure());
  useEffect(() => {
    const observer = new ResizeObserver(() => measure());
    if (line.current) observer.observe(line.current);
    return () => observer.disconnect();
  }, [line]);
  return folded;
}
