import type { LayoutBundle } from "@marlevo/core";
import {
  type Flow,
  type FrameView,
  framesOnMaster,
  framesOnPage,
  pageBleed,
  pageGeometry,
} from "@marlevo/layout-engine";
import { type MouseEvent, memo, type PointerEvent, type ReactNode, useState } from "react";
import { StoryMarks } from "../caret/StoryMarks";
import { CutOffMark } from "../frames/CutOffMark";
import { FrameLayer, isFree } from "../frames/FrameLayer";
import { FrameText } from "../frames/FrameText";
import { frameAt, frameBelow, isLetterAt } from "../frames/frameAt";
import { withPreview } from "../frames/framePreview";
import { startFrameDrag } from "../frames/startFrameDrag";
import type { Frames } from "../frames/useFrames";
import { GuideLines } from "../guides/GuideLines";
import type { Guides } from "../guides/useGuides";
import { PageAids } from "../pages/PageAids";
import { PageView } from "../pages/PageView";
import { PX_PER_MM } from "../pages/pxPerMm";
import type { Tool } from "../tools/tools";
import type { Writing } from "../writing/useWriting";
import "./BookPage.css";
import { useCell } from "./cell";
import { useLabels } from "./labels";

interface BookPageProps {
  readonly bundle: LayoutBundle;
  readonly flow: Flow;
  /** Another number whenever letters may look different; null until the fonts are there. */
  readonly fontLoads: number | null;
  /** From 0. Of the master the right side is 0, the left one 1. */
  readonly page: number;
  readonly inMaster: boolean;
  readonly zoom: number;
  readonly isActive: boolean;
  readonly frames: Frames;
  readonly guides: Guides;
  readonly writing: Writing;
  readonly tool: Tool;
  readonly imageUrl: (assetId: string) => string | null;
  readonly onActivate: (page: number) => void;
  readonly onDraw: (page: number, x: number, y: number) => void;
  /** A page was pressed twice where nothing else wants it. */
  readonly onOpen: (page: number) => void;
  /** What other rooms lay over the sheet. */
  readonly children?: ReactNode;
}

/** A page on the canvas, where the rooms of the workspace meet. Scrolling draws only the pages that come into sight. */
export const BookPage = memo(function BookPage(props: BookPageProps) {
  const { bundle, flow, page, inMaster, zoom, isActive, frames, guides, writing, tool } = props;
  const { fontLoads, imageUrl, onActivate, children } = props;
  const labels = useLabels();
  const preview = useCell(frames.preview, (shown) => shown.page === page);
  const [hoveredId, setHoveredId] = useState<string | null>(null);

  const geometry = pageGeometry(bundle, page);
  const stored = inMaster
    ? framesOnMaster(bundle, page === 1 ? "left" : "right", flow)
    : framesOnPage(bundle, page, flow);
  const views = withPreview(stored, preview);
  const lines = inMaster ? [] : (bundle.pages[page]?.guides ?? []);
  const written = frames.opened === "text" && frames.chosen?.page === page ? frames.chosen.frame.id : null;

  const pointOf = ({ clientX, clientY, currentTarget }: MouseEvent) => {
    const { left, top } = currentTarget.getBoundingClientRect();
    return { x: (clientX - left) / (PX_PER_MM * zoom), y: (clientY - top) / (PX_PER_MM * zoom) };
  };
  function frameUnder(pointer: MouseEvent): FrameView | undefined {
    const { clientX, clientY, currentTarget: leaf } = pointer;
    const drawn = frameAt(stored, pointOf(pointer), ({ id }) =>
      isLetterAt(leaf.querySelector(`[data-frame="${id}"]`), clientX, clientY),
    );
    if (!pointer.altKey) return drawn;
    const { chosen } = frames;
    return frameBelow(stored, pointOf(pointer), chosen?.page === page ? chosen.frame.id : drawn?.id) ?? drawn;
  }
  const grab = (view: FrameView, grip: Parameters<typeof startFrameDrag>[2], press: PointerEvent) =>
    startFrameDrag(press, view, grip, frames, { page, geometry, views: stored, guides: lines, zoom });

  function onPointerDown(press: PointerEvent): void {
    if (press.button !== 0) return;
    onActivate(page);
    if (tool.draws) {
      press.preventDefault(); // the new frame has the keyboard
      const { x, y } = pointOf(press);
      props.onDraw(page, x, y);
      return;
    }
    const view = frameUnder(press);
    if (view && isFree(view)) {
      writing.leave();
      frames.choose(page, view.id);
      grab(view, "move", press);
      return;
    }
    frames.drop();
    if (inMaster || view?.content.kind !== "story" || !writing.press(press)) writing.leave();
  }

  function onDoubleClick(press: MouseEvent): void {
    const view = frameUnder(press);
    if (view?.content.kind === "image") frames.open(frames.opened === "picture" ? null : "picture");
    else if (view?.content.kind === "text") frames.open("text");
    else if (writing.editorProps) writing.selectWord();
    else props.onOpen(page);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the pointer finds its frames here, the keyboard has its own way to each
    <div
      className="mlv-leaf"
      data-active={(isActive && !inMaster) || undefined}
      data-master={inMaster || undefined}
      data-writing={writing.editorProps ? true : undefined}
      data-over={tool.draws ? "drawing" : (hoveredId && "frame") || undefined}
      onPointerDown={onPointerDown}
      onDoubleClick={onDoubleClick}
      onPointerMove={(pointer) => {
        if (pointer.buttons > 0 || tool.draws) return;
        const view = frameUnder(pointer);
        setHoveredId(view && isFree(view) ? view.id : null);
      }}
      onPointerLeave={() => setHoveredId(null)}
    >
      <PageView
        geometry={geometry}
        frames={views.map((view) => sheetView(view, inMaster, written))}
        number={page + 1}
        zoom={zoom}
        imageUrl={imageUrl}
        missingImage={labels.imageMissing}
      >
        {guides.shown && (
          <PageAids
            geometry={geometry}
            bleed={pageBleed(bundle, geometry)}
            frames={views}
            storyLabel={labels.frameStoryTag}
          />
        )}
        {fontLoads !== null &&
          views
            .filter(({ id, origin, content }) => id !== written && origin === "page" && content.kind === "text")
            .map((view) => <CutOffMark key={`${view.id} ${fontLoads}`} view={view} />)}
        {views
          .filter(({ id }) => id === written)
          .map((view) => (
            <FrameText
              key={view.id}
              view={view}
              onSave={(text, height, history) => frames.changeOn(page, view.id, { text, height }, { history })}
              onClose={() => frames.open(null)}
            />
          ))}
        {writing.marks && !inMaster && (
          <StoryMarks
            blocks={flow.blocks}
            caret={writing.marks.page === page ? writing.marks.caret : null}
            selection={writing.marks.selection}
          />
        )}
        {children}
      </PageView>
      {guides.shown && <GuideLines page={page} geometry={geometry} lines={lines} guides={guides} isActive={isActive} />}
      <FrameLayer
        geometry={geometry}
        page={page}
        views={views}
        zoom={zoom}
        isActive={isActive}
        frames={frames}
        preview={preview}
        hoveredId={hoveredId}
        onGrab={grab}
      />
    </div>
  );
});

/** A master has no page number, and a text that is being written stands in its own box. */
function sheetView(view: FrameView, inMaster: boolean, writtenId: string | null): FrameView {
  const { content } = view;
  if (content.kind === "pageNumber" && inMaster) {
    return { ...view, content: { kind: "text", css: content.css, text: "A" } };
  }
  return view.id === writtenId && content.kind === "text" ? { ...view, content: { ...content, text: "" } } : view;
}
