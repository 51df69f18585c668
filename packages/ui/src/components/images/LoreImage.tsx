import { classes } from "@marlevo/kit";
import { type RefObject, useEffect, useRef, useState } from "react";
import "./LoreImage.css";
import { useAssetUrls } from "./useAssetUrls";

export interface LoreImageProps {
  readonly id: string;
  readonly alt: string;
  readonly className?: string;
  /** With all its pixels, for one that is looked at. In lists a small copy is enough. */
  readonly isWhole?: boolean;
}

/** An image of the project. It fills its place, which stays empty until it is loaded, and is in memory only while near the view. */
export function LoreImage({ id, alt, className, isWhole }: LoreImageProps) {
  const place = useRef<HTMLSpanElement>(null);
  const url = useAssetUrls(useIsNear(place) ? [id] : [], isWhole ? "whole" : "small").get(id);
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
