import type { SizeMm } from "@marlevo/core";
import { EmptyText, usePanning } from "@marlevo/kit";
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect } from "react";
import { PX_PER_MM } from "../pages/pxPerMm";
import { useLabels } from "../workspace/labels";
import "./Canvas.css";
import { SpreadList } from "./SpreadList";
import type { PageTurning } from "./usePageTurning";

interface CanvasProps {
  readonly ground: RefObject<HTMLDivElement | null>;
  readonly turning: PageTurning;
  readonly pageSize: SizeMm;
  readonly zoom: number;
  /** The author turned the wheel for a larger or a smaller page. */
  readonly onStepZoom: (delta: number) => void;
  /** Whether the first button moves the ground wherever it is pressed. */
  readonly hand?: boolean;
  readonly renderPage: (page: number) => ReactNode;
  /** Pages that stand alone, in place of the book's. */
  readonly alone?: ReactNode;
  /** Said in place of the pages. */
  readonly message?: string | undefined;
}

/** The ground that the pages lie on, as spreads below each other or one page alone. */
export function Canvas({ ground, turning, pageSize, zoom, onStepZoom, hand, renderPage, alone, message }: CanvasProps) {
  const { canvas: label } = useLabels();
  const { spreads, page, isReached, count, view, sought } = turning;
  const pagePx = { width: pageSize.width * PX_PER_MM * zoom, height: pageSize.height * PX_PER_MM * zoom };
  const single = alone || (view === "page" && count > 0 && renderPage(page));
  usePanning(ground, ({ rightPx, downPx }) => ground.current?.scrollBy(-rightPx, -downPx), hand);
  useWheelZoom(ground, onStepZoom);
  const isAlone = Boolean(single);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page begins at its head
  useLayoutEffect(() => {
    if (isAlone) ground.current?.scrollTo({ top: 0 });
  }, [ground, isAlone, sought]);
  return (
    // biome-ignore lint/a11y/useSemanticElements: pages are no set of fields
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the pages are scrolled with the keyboard
    <div ref={ground} className="mlv-canvas" role="group" aria-label={label} tabIndex={0}>
      {message !== undefined ? (
        <EmptyText>{message}</EmptyText>
      ) : single ? (
        <div className="mlv-canvas__alone">{single}</div>
      ) : (
        <SpreadList
          spreads={spreads}
          pagePx={pagePx}
          page={page}
          isReached={isReached}
          sought={sought}
          renderPage={renderPage}
        />
      )}
    </div>
  );
}

function useWheelZoom(ground: RefObject<HTMLElement | null>, onStepZoom: CanvasProps["onStepZoom"]): void {
  const step = useEffectEvent(onStepZoom);
  useEffect(() => {
    const { current } = ground;
    // React's own wheel listeners can't keep the pages from scrolling.
    const onWheel = (wheel: WheelEvent) => {
      if (!wheel.ctrlKey && !wheel.metaKey) return;
      wheel.preventDefault();
      step(wheel.deltaY < 0 ? 1 : -1);
    };
    current?.addEventListener("wheel", onWheel, { passive: false });
    return () => current?.removeEventListener("wheel", onWheel);
  }, [ground]);
}
