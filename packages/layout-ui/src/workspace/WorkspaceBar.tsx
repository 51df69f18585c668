/*
 * Draws the toolbar of the workspace from its props and keeps no state of its own. Presses go out
 * through the handles it is given, and what they change comes back as new props. The bundle is
 * read for two things: the pages with overlapping story frames, which decide whether the repair
 * button appears, and the name of the first master. Work on the master changes what the view
 * buttons show and adds a way back to the pages.
 */
import type { LayoutBundle } from "@marlevo/core";
import {
  GuidesIcon,
  IconButton,
  PdfIcon,
  RedoIcon,
  SinglePageIcon,
  SpreadsIcon,
  Strip,
  ToolRule,
  UndoIcon,
} from "@marlevo/kit";
import { overlappingStoryFrames, removeOverlappingStoryFrames } from "@marlevo/layout-engine";
import { type ReactNode, useMemo } from "react";
import type { PageTurning } from "../canvas/usePageTurning";
import type { ChangeLayout } from "../frames/useFrames";
import type { Guides } from "../guides/useGuides";
import type { PdfDoor } from "../print/usePdf";
import type { LayoutHistory } from "../tools/useCanvasKeys";
import { useLabels } from "./labels";
import { leaveKeyboard } from "./leaveKeyboard";

interface WorkspaceBarProps {
  readonly leading: ReactNode;
  readonly bundle: LayoutBundle;
  readonly history: LayoutHistory;
  readonly turning: PageTurning;
  readonly guides: Guides;
  readonly pdf: PdfDoor;
  /**
   * While true, the single page button looks pressed and the spreads button is disabled, but
   * turning.view itself stays as it was.
   */
  readonly inMaster: boolean;
  readonly onLeaveMaster: () => void;
  /**
   * Takes a function from bundle to bundle, so the repair button hands over
   * removeOverlappingStoryFrames itself and not a finished bundle.
   */
  readonly onChange: ChangeLayout;
  /** What is chosen on the pages. */
  readonly children: ReactNode;
}

export function WorkspaceBar(props: WorkspaceBarProps) {
  const { leading, bundle, history, turning, guides, pdf, inMaster, onLeaveMaster, onChange, children } = props;
  const labels = useLabels();
  // Counts pages, not frames: overlaps on pages 4, 4 and 7 give 2. The memo depends on the
  // bundle's identity, so a bundle changed in place would keep the old count.
  const overlapping = useMemo(() => new Set(overlappingStoryFrames(bundle).map(({ page }) => page)).size, [bundle]);
  // Worked out on each drawing but shown in master mode alone; a book without masters gives an
  // empty name.
  const masterText = labels.masterEditing(bundle.masters[0]?.name ?? "");
  return (
    <Strip role="toolbar" aria-label={labels.bar} className="mlv-layout__toolbar" onMouseDown={leaveKeyboard}>
      {leading}
      <ToolRule />
      <IconButton
        icon={<UndoIcon />}
        label={labels.undo}
        hint="Ctrl+Z"
        disabled={!history.canUndo}
        onClick={history.onUndo}
      />
      <IconButton
        icon={<RedoIcon />}
        label={labels.redo}
        hint="Ctrl+Mayús+Z"
        disabled={!history.canRedo}
        onClick={history.onRedo}
      />
      <ToolRule />
      <IconButton icon={<PdfIcon />} label={labels.pdfButton} disabled={!pdf.isReady} onClick={pdf.open} />
      <ToolRule />
      {overlapping > 0 && (
        <IconButton onClick={() => onChange(removeOverlappingStoryFrames)}>
          {`${labels.overlapWarn(overlapping)} · ${labels.overlapFix}`}
        </IconButton>
      )}
      <IconButton
        icon={<SpreadsIcon />}
        label={labels.viewSpreads}
        pressed={turning.view === "spreads" && !inMaster}
        disabled={inMaster}
        onClick={() => turning.setView("spreads")}
      />
      <IconButton
        icon={<SinglePageIcon />}
        label={labels.viewPage}
        pressed={turning.view === "page" || inMaster}
        onClick={() => turning.setView("page")}
      />
      <ToolRule />
      {inMaster && (
        <>
          <p className="mlv-small mlv-cut" title={masterText}>
            {masterText}
          </p>
          <IconButton onClick={onLeaveMaster}>{labels.masterBack}</IconButton>
        </>
      )}
      {children}
      <IconButton
        className="mlv-layout__guides"
        icon={<GuidesIcon />}
        label={labels.guides}
        pressed={guides.shown}
        onClick={() => guides.show(!guides.shown)}
      />
    </Strip>
  );
}
