import type { LayoutBundle } from "@marlevo/core";
import { IconButton, SinglePageIcon, SpreadsIcon, Strip, ToolRule } from "@marlevo/kit";
import { type Flow, type ManuscriptSource, pageCountFor } from "@marlevo/layout-engine";
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { BookPage } from "../canvas/BookPage";
import { Canvas } from "../canvas/Canvas";
import { PagesStatus } from "../canvas/PagesStatus";
import { usePageTurning } from "../canvas/usePageTurning";
import { fitZoom, stepZoom } from "../canvas/zoom";
import { useFlowLoop } from "../flow/useFlowLoop";
import { useFontsOf } from "../fonts/useFontsOf";
import type { ProjectFontSupport } from "../fonts/useProjectFonts";
import { LabelsContext, type LayoutLabels } from "./labels";
import "./LayoutWorkspace.css";

export interface LayoutWorkspaceProps {
  readonly bundle: LayoutBundle;
  /** With what was typed on the pages a moment ago; null while the book is being read. */
  readonly source: ManuscriptSource | null;
  readonly labels: LayoutLabels;
  readonly fonts: ProjectFontSupport;
  readonly imageUrl: (assetId: string) => string | null;
  /** Stands first in the toolbar. */
  readonly leading?: ReactNode;
  /** From 0. */
  readonly initialPage?: number;
  readonly onPageChange?: (page: number) => void;
  /** How many pages the text needs, whenever it was laid out to its end. */
  readonly onPageCount?: (count: number) => void;
  /** Reads the book again. */
  readonly onRefresh?: () => void;
}

/** Arranges the rooms in which a book is laid out. What happens in one is known there alone. */
export function LayoutWorkspace(props: LayoutWorkspaceProps) {
  const { bundle, source, labels, fonts, imageUrl } = props;
  const { defaultPageSize: pageSize, facingPages: facing } = bundle.document;
  const ground = useRef<HTMLDivElement>(null);
  const [zoom, setZoom] = useState(0.5);
  const loop = useFlowLoop({
    bundle,
    source,
    fonts: useFontsOf(bundle.styles, fonts.version),
    onFlowed: ({ slots }) => props.onPageCount?.(pageCountFor(bundle, slots.length)),
  });
  const turning = usePageTurning(pagesShown(bundle, loop.flow), facing, props.initialPage);
  useTold(turning.page, turning.count, props.onPageChange);

  const stepBy = (delta: number) => setZoom((before) => stepZoom(before, delta));
  const fit = () => {
    const { clientWidth: width = 0, clientHeight: height = 0 } = ground.current ?? {};
    const isSpread = facing && turning.view === "spreads";
    const content = { width: pageSize.width * (isSpread ? 2 : 1), height: pageSize.height };
    setZoom((fallback) => fitZoom({ width, height }, content, { fallback }));
  };

  return (
    <LabelsContext value={labels}>
      <main className="mlv-layout">
        <Strip role="toolbar" aria-label={labels.canvas} className="mlv-layout__toolbar">
          {props.leading}
          <ToolRule />
          <IconButton
            icon={<SpreadsIcon />}
            label={labels.viewSpreads}
            pressed={turning.view === "spreads"}
            onClick={() => turning.setView("spreads")}
          />
          <IconButton
            icon={<SinglePageIcon />}
            label={labels.viewPage}
            pressed={turning.view === "page"}
            onClick={() => turning.setView("page")}
          />
        </Strip>
        <Canvas
          ground={ground}
          turning={turning}
          pageSize={pageSize}
          zoom={zoom}
          onStepZoom={stepBy}
          renderPage={(page) => (
            <BookPage
              key={page}
              bundle={bundle}
              flow={loop.flow}
              page={page}
              zoom={zoom}
              isActive={page === turning.page}
              imageUrl={imageUrl}
              onActivate={() => turning.activate(page)}
            />
          )}
        >
          {source && turning.count === 0 && !loop.isFlowing && loop.source && (
            <p className="mlv-empty">{labels.empty}</p>
          )}
        </Canvas>
        <PagesStatus
          turning={turning}
          text={!source ? labels.loading : loop.isFlowing ? labels.measuring : labels.pages(turning.count)}
          zoom={zoom}
          onStepZoom={stepBy}
          onFit={fit}
        >
          {props.onRefresh && <IconButton onClick={props.onRefresh}>{labels.refresh}</IconButton>}
          <ToolRule />
        </PagesStatus>
      </main>
    </LabelsContext>
  );
}

/** Stored pages that the text no longer reaches stay in sight until they are taken away. */
function pagesShown(bundle: LayoutBundle, { slots }: Flow): number {
  return Math.max(pageCountFor(bundle, slots.length), bundle.pages.length);
}

function useTold(page: number, count: number, onPageChange: ((page: number) => void) | undefined): void {
  const tell = useEffectEvent((active: number) => onPageChange?.(active));
  useEffect(() => {
    if (count > 0) tell(page);
  }, [page, count]);
}
