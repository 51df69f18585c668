import type { LayoutBundle } from "@marlevo/core";
import { type Flow, framesOnPage, pageGeometry } from "@marlevo/layout-engine";
import type { ReactNode } from "react";
import { PageView } from "../pages/PageView";
import { useLabels } from "../workspace/labels";

interface BookPageProps {
  readonly bundle: LayoutBundle;
  readonly flow: Flow;
  /** From 0. */
  readonly page: number;
  readonly zoom: number;
  readonly isActive: boolean;
  readonly imageUrl: (assetId: string) => string | null;
  readonly onActivate: () => void;
  /** What the rooms of the workspace lay over it. */
  readonly children?: ReactNode;
}

/** A page of the book on the canvas. */
export function BookPage({ bundle, flow, page, zoom, isActive, imageUrl, onActivate, children }: BookPageProps) {
  const { imageMissing } = useLabels();
  return (
    <div className="mlv-leaf" data-active={isActive || undefined} onPointerDown={onActivate}>
      <PageView
        geometry={pageGeometry(bundle, page)}
        frames={framesOnPage(bundle, page, flow)}
        number={page + 1}
        zoom={zoom}
        imageUrl={imageUrl}
        missingImage={imageMissing}
      >
        {children}
      </PageView>
    </div>
  );
}
