import { BackIcon, ForwardIcon, IconButton, ToolRule } from "@marlevo/kit";
import type { ReactNode } from "react";
import { useLabels } from "../workspace/labels";
import { PageField } from "./PageField";
import "./PagesStatus.css";
import type { PageTurning } from "./usePageTurning";
import type { CanvasZoom } from "./useZoom";

interface PagesStatusProps {
  readonly turning: PageTurning;
  readonly disabled?: boolean;
  readonly text: string;
  readonly zoom: CanvasZoom;
  readonly children?: ReactNode;
}

/** Below the pages: which one it is, what the text is doing, and how large they are. */
export function PagesStatus({ turning, disabled, text, zoom, children }: PagesStatusProps) {
  const labels = useLabels();
  const { page, count, goTo } = turning;
  return (
    <footer className="mlv-status mlv-pages-status">
      <IconButton
        icon={<BackIcon />}
        label={labels.pagePrev}
        disabled={disabled || page === 0}
        onClick={() => goTo(page - 1)}
      />
      <PageField turning={turning} disabled={disabled} />
      {labels.pageOf(count)}
      <IconButton
        icon={<ForwardIcon />}
        label={labels.pageNext}
        disabled={disabled || page >= count - 1}
        onClick={() => goTo(page + 1)}
      />
      <ToolRule />
      <span role="status" className="mlv-pages-status__text">
        {text}
      </span>
      {children}
      <ToolRule />
      <IconButton label={labels.zoomOut} onClick={() => zoom.step(-1)}>
        −
      </IconButton>
      <output className="mlv-pages-status__zoom">{Math.round(zoom.value * 100)} %</output>
      <IconButton label={labels.zoomIn} onClick={() => zoom.step(1)}>
        +
      </IconButton>
      <IconButton onClick={zoom.fit}>{labels.fit}</IconButton>
    </footer>
  );
}
