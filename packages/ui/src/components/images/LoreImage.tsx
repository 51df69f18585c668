import { classes } from "@marlevo/kit";
import { type RefObject, useEffect, useRef, useState } from "react";
import "./LoreImage.css";
import { useImageUrl } from "./useImageUrl";

export interface LoreImageProps {
  readonly id: string;
  readonly alt: string;
  readonly className?: string;
}

/** An image of the project. It fills its place, which stays empty until it is loaded, and is in memory only while near the view. */
export function LoreImage({ id, alt, className }: LoreImageProps) {
  const place = useRef<HTMLSpanElement>(null);
  const url = useImageUrl(useIsNear(place) ? id : null);
  return (
    <span ref={place} className={classes("mlv-image", className)}>
      {url && <img src={url} alt={alt} draggable={false} decoding="async" />}
    </span>
  );
}

/** Within one more screen on each side. */
function useIsNear(place: RefObject<Element | null>): boolean {
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    if (!place.current) return;
    const look = (entries: readonly IntersectionObserverEntry[]) => setIsNear(entries.at(-1)?.isIntersecting === true);
    const observer = new IntersectionObserver(look, { scrollMargin: "100%" } as IntersectionObserverInit);
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [place]);
  return isNear;
}
