import type { LayoutBundle } from "@marlevo/core";
import { IconButton, takeFreeKeyboard } from "@marlevo/kit";
import {
  type Flow,
  hiddenStoryFrame,
  type ManuscriptSource,
  pageCountFor,
  pageGeometry,
  removeLegacyCopies,
  type StoryCaret,
  upgradeBleed,
} from "@marlevo/layout-engine";
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { Canvas } from "../canvas/Canvas";
import { PagesStatus } from "../canvas/PagesStatus";
import { type PageTurning, usePageTurning } from "../canvas/usePageTurning";
import { useStepsInSight } from "../canvas/useStepsInSight";
import { useZoom } from "../canvas/useZoom";
import { Docks } from "../docks/Docks";
import { PagesDock } from "../docks/PagesDock";
import { StylesDock, StyleWindow } from "../docks/StylesDock";
import { useStyles } from "../docks/useStyles";
import { useFlowLoop } from "../flow/useFlowLoop";
import { useFontsOf } from "../fonts/useFontsOf";
import type { ProjectFontSupport } from "../fonts/useProjectFonts";
import { FrameProperties } from "../frames/FrameProperties";
import { type ChangeLayout, useFrames } from "../frames/useFrames";
import { useNudge } from "../frames/useNudge";
import { NewGuide } from "../guides/GuideLines";
import { Rulers } from "../guides/Rulers";
import { useGuides } from "../guides/useGuides";
import { ImageProperties } from "../images/ImageProperties";
import { ImageTool } from "../images/ImageTool";
import { newImageFrame } from "../images/imageEdits";
import type { LayoutImages } from "../images/layoutImages";
import { BookPdf, type ExportPdf } from "../print/BookPdf";
import type { SendPages } from "../print/bookPdfJob";
import { usePdf } from "../print/usePdf";
import { ToolStrip } from "../tools/ToolStrip";
import { SELECT, type Tool } from "../tools/tools";
import { type LayoutHistory, useCanvasKeys } from "../tools/useCanvasKeys";
import { HiddenEditor } from "../writing/HiddenEditor";
import type { StoryEditor, StoryEditorProps } from "../writing/storyEditor";
import { textStartOn } from "../writing/textStartOn";
import { useCaretInSight } from "../writing/useCaretInSight";
import { type FillPage, useEmptyPages } from "../writing/useEmptyPages";
import { useReadPlace } from "../writing/useReadPlace";
import { useWriting } from "../writing/useWriting";
import { WriteHere } from "../writing/WriteHere";
import { WritingBar } from "../writing/WritingBar";
import { BookPage } from "./BookPage";
import { LabelsContext, type LayoutLabels } from "./labels";
import "./LayoutWorkspace.css";
import { isChosenByPointer, leaveKeyboard } from "./leaveKeyboard";
import { WorkspaceBar } from "./WorkspaceBar";

export interface LayoutWorkspaceProps {
  /** Names the book in a PDF. */
  readonly title: string;
  readonly bundle: LayoutBundle;
  /** With what was typed on the pages a moment ago; null until the book was read for the first time. */
  readonly source: ManuscriptSource | null;
  /** The source is that of last time, and a newer one is on its way. */
  readonly isReading?: boolean;
  readonly labels: LayoutLabels;
  readonly fonts: ProjectFontSupport;
  readonly images: LayoutImages;
  readonly onChange: ChangeLayout;
  readonly history: LayoutHistory;
  /** Stands first in the toolbar. */
  readonly leading?: ReactNode;
  /** The panel about the book itself. */
  readonly side?: ReactNode;
  /** From 0. */
  readonly initialPage?: number;
  readonly onPageChange?: (page: number) => void;
  /** As the author left it. Without it the pages fit the window. */
  readonly initialZoom?: number | undefined;
  readonly onZoomChange?: (zoom: number) => void;
  /** How many pages the text needs, whenever it was laid out to its end. */
  readonly onPageCount?: (count: number) => void;
  /** Reads the book again. */
  readonly onRefresh?: () => void;
  readonly onExportPdf: ExportPdf;
  readonly sendPdfPages: SendPages;
  /** The whole book is asked for as a PDF, from elsewhere. */
  readonly isPdfRequested?: boolean;
  readonly onPdfRequestTaken?: () => void;
  /** Opens a scene for the pages. What is typed comes back with the `source`. */
  readonly renderStoryEditor: (props: StoryEditorProps) => ReactNode;
  readonly onFillPage: FillPage;
  /** The author has turned to a page that begins there. */
  readonly onRead?: (place: StoryCaret) => void;
}

/** Arranges the rooms in which a book is laid out. What happens in one is known there alone. */
export function LayoutWorkspace(props: LayoutWorkspaceProps) {
  const { bundle: stored, source, isReading = false, labels, fonts, images, onChange } = props;
  const styles = useStyles(stored, onChange);
  const bundle = styles.shown;
  const { defaultPageSize: pageSize, facingPages: facing } = bundle.document;
  const ground = useRef<HTMLDivElement>(null);
  const [tool, setTool] = useState(SELECT);
  /** The side of the master that is being changed: 0 is the right one. */
  const [masterSide, setMasterSide] = useState<number | null>(null);
  const inMaster = masterSide !== null;
  const [isWriting, setIsWriting] = useState(false);

  const fontLoads = useFontsOf(bundle.styles, fonts.version);
  const loop = useFlowLoop({
    bundle,
    source,
    fonts: fontLoads,
    isWriting,
    onFlowed({ slots }) {
      if (!styles.isPreviewed && !isReading) props.onPageCount?.(pageCountFor(bundle, slots.length));
    },
  });
  const turning = usePageTurning(pagesShown(bundle, loop.flow), facing, {
    initialPage: props.initialPage,
    isGrowing: loop.isFlowing || loop.source === null,
  });
  const isSpread = facing && (inMaster || turning.view === "spreads");
  const opened = { ...pageSize, width: pageSize.width * (isSpread ? 2 : 1) };
  const zoom = useZoom(ground, opened, props.initialZoom, props.onZoomChange);
  const frames = useFrames(bundle, inMaster, onChange);
  const nudge = useNudge(frames);
  const guides = useGuides(ground, zoom.value, onChange);
  const isRead = source !== null && !isReading;
  const isSettled = isRead && loop.source === source && !loop.isFlowing && isWhole(bundle, loop.flow);
  const hasNoText = isRead && loop.source !== null && !loop.isFlowing && turning.count === 0;
  const pdf = usePdf({
    isReady: isSettled && !styles.isPreviewed && !inMaster,
    isEmpty: hasNoText,
    isRequested: props.isPdfRequested,
    onRequestTaken: props.onPdfRequestTaken,
  });
  const leaf = inMaster ? { goTo, activate: goTo } : turning;
  const history = useStepsInSight(ground, props.history, { bundle: stored, source }, loop.flow, leaf);
  const writing = useWriting(ground, loop.flow);
  if (isWriting !== (writing.editorProps !== null)) setIsWriting(!isWriting);
  const emptyPages = useEmptyPages(bundle, loop, writing, frames, props.onFillPage);
  useCaretInSight(ground, writing, turning);
  useReadPlace(loop.flow, turning.chosen, writing.editorProps !== null, (place) => props.onRead?.(place));
  useOldLayoutsMended(stored, onChange);
  useTold(turning, props.onPageChange);
  useEffect(() => takeFreeKeyboard(ground.current), []); // whatever led here by a key has gone with its screen

  const activeSide = masterSide ?? turning.page;

  /** What was just made is chosen, and the keyboard is where it can be moved. */
  function endTool(): void {
    setTool(SELECT);
    writing.leave();
    ground.current?.focus({ preventScroll: true });
  }

  function draw(page: number, made: Tool["draws"], x: number, y: number): void {
    if (made) frames.add(page, { ...made, x, y });
    endTool();
    if (made?.kind === "text") frames.open("text"); // or its first letters would be taken for the tools'
  }

  async function insertImage(id: string): Promise<void> {
    const size = await images.sizeOf(id);
    frames.add(activeSide, newImageFrame(bundle, id, size));
    endTool();
  }

  function editMaster(): void {
    writing.leave();
    frames.drop();
    setMasterSide(pageGeometry(bundle, turning.page).isRight ? 0 : 1);
    turning.setView("page");
  }

  function leaveMaster(): void {
    frames.drop();
    setMasterSide(null);
  }

  function goTo(page: number, isAdded?: boolean): void {
    if (inMaster) leaveMaster();
    turning.goTo(page, isAdded);
  }

  useCanvasKeys({
    ground,
    turning: inMaster ? null : turning,
    frames,
    nudge,
    tool,
    onTool: setTool,
    onDraw() {
      const { width = 0, height = 0 } = tool.draws ?? {};
      draw(activeSide, tool.draws, (pageSize.width - width) / 2, (pageSize.height - height) / 2);
    },
    onWrite() {
      const { page } = turning;
      const start = textStartOn(loop.flow, page);
      if (start) writing.goTo(start);
      else if (isBare(bundle, page) && hiddenStoryFrame(bundle, page)) void emptyPages.write(page);
    },
    history,
    onEscape: styles.edited ? styles.cancel : inMaster ? leaveMaster : undefined,
  });

  const onPages = {
    bundle,
    flow: loop.flow,
    fontLoads,
    inMaster,
    zoom: zoom.value,
    frames,
    guides,
    writing,
    tool,
    imageUrl: images.urlOf,
    onActivate: inMaster ? setMasterSide : turning.activate,
    onDraw: (page: number, x: number, y: number) => draw(page, tool.draws, x, y),
    onOpen: () => turning.setView("page"),
  };
  const renderPage = (page: number) => (
    <BookPage key={page} {...onPages} page={page} isActive={inMaster || page === turning.page}>
      {!inMaster && isBare(bundle, page) && <WriteHere bundle={bundle} page={page} emptyPages={emptyPages} />}
    </BookPage>
  );

  return (
    <LabelsContext value={labels}>
      <main
        className="mlv-layout"
        aria-label={props.title}
        onMouseDown={writing.editorProps ? leaveKeyboard : undefined}
        onChange={({ target }) => {
          if (!writing.editorProps && isChosenByPointer(target)) ground.current?.focus({ preventScroll: true });
        }}
      >
        <WorkspaceBar
          leading={props.leading}
          bundle={bundle}
          history={writing.editor ? historyOf(writing.editor) : history}
          turning={turning}
          guides={guides}
          pdf={pdf}
          inMaster={inMaster}
          onLeaveMaster={leaveMaster}
          onChange={onChange}
        >
          {writing.editorProps ? (
            <WritingBar writing={writing} styles={bundle.styles} onCancel={writing.cancel} />
          ) : (
            !(inMaster && !frames.chosen) && (
              <FrameProperties
                bundle={bundle}
                frames={frames}
                inMaster={inMaster}
                renderImage={(chosen) => (
                  <ImageProperties
                    bundle={bundle}
                    chosen={chosen}
                    frames={frames}
                    images={images}
                    inMaster={inMaster}
                    onChange={onChange}
                  />
                )}
              />
            )
          )}
        </WorkspaceBar>
        <ToolStrip tool={tool} onTool={setTool}>
          <ImageTool key="image" images={images} onInsert={(id) => void insertImage(id)} />
        </ToolStrip>
        <Rulers
          ground={ground}
          page={inMaster && facing ? 1 : activeSide}
          pageSize={pageSize}
          zoom={zoom.value}
          guides={guides}
          disabled={inMaster}
        >
          <Canvas
            ground={ground}
            turning={turning}
            pageSize={pageSize}
            zoom={zoom.value}
            onStepZoom={zoom.step}
            hand={tool.isHand}
            renderPage={renderPage}
            alone={inMaster && (facing ? [1, 0] : [0]).map(renderPage)}
            message={hasNoText && !inMaster ? labels.empty : undefined}
          />
        </Rulers>
        <HiddenEditor writing={writing} onUndo={emptyPages.undo} render={props.renderStoryEditor} />
        <NewGuide dragged={guides.dragged} />
        <Docks
          panels={{
            pages: (
              <PagesDock
                bundle={bundle}
                flow={loop.flow}
                turning={turning}
                inMaster={inMaster}
                onChange={(update) => {
                  frames.drop(); // its page may now be another one
                  onChange(update);
                }}
                onGo={goTo}
                onEditMaster={editMaster}
              />
            ),
            styles: (
              <StylesDock bundle={stored} styles={styles} fonts={fonts} writing={writing.styles} onChange={onChange} />
            ),
            book: props.side,
          }}
        />
        <StyleWindow bundle={stored} styles={styles} fonts={fonts} />
        <BookPdf
          pdf={pdf}
          book={{ bundle, flow: loop.flow, title: props.title, fonts: fonts.fonts }}
          source={source}
          page={turning.page}
          onExport={props.onExportPdf}
          sendPages={props.sendPdfPages}
        />
        <PagesStatus
          turning={turning}
          disabled={inMaster}
          text={!isRead ? labels.loading : loop.isFlowing ? labels.measuring : labels.pages(turning.count)}
          zoom={zoom}
        >
          {props.onRefresh && (
            <IconButton className="mlv-pages-status__refresh" title={labels.refresh} onClick={props.onRefresh}>
              {labels.refresh}
            </IconButton>
          )}
        </PagesStatus>
      </main>
    </LabelsContext>
  );
}

/** While a text is open, the way back leads through it alone. */
function historyOf({ canUndo, canRedo, undo, redo }: StoryEditor): LayoutHistory {
  return { canUndo: canUndo(), canRedo: canRedo(), onUndo: undo, onRedo: redo };
}

/** Whether there are pages, and as many are stored as the text needs. */
function isWhole(bundle: LayoutBundle, { slots }: Flow): boolean {
  return bundle.pages.length > 0 && pageCountFor(bundle, slots.length) <= bundle.pages.length;
}

/** Stored pages that the text no longer reaches stay in sight until they are taken away. */
function pagesShown(bundle: LayoutBundle, { slots }: Flow): number {
  return Math.max(pageCountFor(bundle, slots.length), bundle.pages.length);
}

/** A picture that stands alone on its page is pressed to move it, not to write over it. */
function isBare({ pages }: LayoutBundle, page: number): boolean {
  return pages[page]?.frames.every(({ hidden }) => hidden) ?? false;
}

/** Books that were laid out long ago follow the ways of today. It is nothing that the author did, so there is no step back. */
function useOldLayoutsMended(bundle: LayoutBundle, onChange: LayoutWorkspaceProps["onChange"]): void {
  const mend = useEffectEvent(() => onChange((before) => upgradeBleed(removeLegacyCopies(before)), { history: false }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a step back may bring an old state back
  useEffect(() => mend(), [bundle]);
}

function useTold({ page, count, isReached }: PageTurning, onPageChange: ((page: number) => void) | undefined): void {
  const tell = useEffectEvent((active: number) => onPageChange?.(active));
  useEffect(() => {
    if (count > 0 && isReached) tell(page);
  }, [page, count, isReached]);
}
