/*
 * Joins one stored layout to the workspace that shows and edits its pages. The bundle comes from
 * the layouts store, the text from the scenes through useBookText, and fonts and images from the
 * project; the workspace's changes go back to whichever of them owns the data. Typing on the pages
 * is written to the scenes, while format edits update the bundle. The page count is reconciled
 * with history turned off, because it follows from the text and isn't an edit of the author.
 */
import { type LayoutRecord, makeLocator } from "@marlevo/core";
import { IconButton } from "@marlevo/kit";
import { parseBlockId, reconcilePages, type StoryCaret } from "@marlevo/layout-engine";
import { LayoutWorkspace, useProjectFonts } from "@marlevo/layout-ui";
import { useState } from "react";
import { t } from "../../i18n/t";
import { WHOLE_MANUSCRIPT } from "../../state/records/layoutsStore";
import { useCaretMemory } from "../../state/useCaretMemory";
import { useKeptOpen } from "../../state/useKeptOpen";
import { useController, useProject } from "../../state/useProject";
import { useWayBack } from "../../state/useWayBack";
import { useWorkspace } from "../../state/workspace";
import { BookDock } from "./BookDock";
import { layoutLabels } from "./layoutLabels";
import { SceneOnPages } from "./SceneOnPages";
import { storedPage, storedZoom, storePage, storeZoom } from "./storedView";
import { useBookText } from "./useBookText";
import { useLayoutImages } from "./useLayoutImages";
import { useWritingSteps } from "./useWritingSteps";

interface LayoutDetailProps {
  readonly layout: LayoutRecord;
  readonly onShowList: () => void;
}

/** One laid-out book. The text stays in its scenes; the pages only read it. */
export function LayoutDetail({ layout, onShowList }: LayoutDetailProps) {
  const { layouts, assets, host, security, select } = useController();
  const carets = useCaretMemory();
  const { pdfRequested, setPdfRequested } = useWorkspace();
  const { id, bundle, title } = layout;
  // Records this book under "layouts" as the one kept open.
  useKeptOpen("layouts", id);
  const images = useLayoutImages(bundle);
  const fonts = useProjectFonts({
    assets: useProject((state) => state.fonts),
    load: host.loadImage,
    add: assets.addFontsFromDialog,
    remove: assets.remove,
  });
  // Page and zoom are read once, at mount, and later moves are only stored. Another layout
  // therefore needs a new mount: with a changed id alone, the first book's values would stay.
  const [initialPage] = useState(() => storedPage(id));
  const [initialZoom] = useState(() => storedZoom(id));
  // Falsy without a manifest, for a source that isn't found and for one that is no longer alive;
  // all three count as a missing book.
  const isThere = useProject(
    ({ manifest }) => manifest && makeLocator(manifest.binder)(layout.sourceNodeId ?? "")?.alive,
  );
  // A layout of the whole manuscript is stored under a fixed title, so the novel's own title is
  // shown for it, or the fixed one while there is no manifest.
  const novel = useProject(({ manifest }) => manifest?.title);
  // Until isRead holds, the dock gets no source, so it can't offer chapter titles from a text that
  // isn't ready. The same read serves the refresh button and the titles written in the dock.
  const { source, isRead, read, write } = useBookText(layout, Boolean(isThere));
  // Takes the end of writing on the pages and the filling of a page, under this layout's id.
  const steps = useWritingSteps(id);

  /** The write screen goes on where the author was reading. */
  function keepPlace({ blockId, offset }: StoryCaret): void {
    // A block whose id names no scene leaves both the caret memory and the selection alone.
    const place = parseBlockId(blockId);
    if (!place) return;
    // Kept before the selection changes, so that the place is already there when the scene is
    // opened.
    carets.keep(place.nodeId, { block: place.index, offset });
    void select(place.nodeId);
  }

  return (
    <LayoutWorkspace
      title={(title === WHOLE_MANUSCRIPT && novel) || title}
      bundle={bundle}
      source={source}
      isReading={!isRead}
      labels={isThere ? layoutLabels : LABELS_WITHOUT_BOOK}
      fonts={fonts}
      images={images}
      onChange={(update, options) => void layouts.update(id, update, options)}
      history={useWayBack("layouts", id, bundle)}
      leading={<IconButton onClick={onShowList}>{t("layoutScreen.booksButton")}</IconButton>}
      side={<BookDock layout={layout} source={isRead ? source : null} onWritten={read} />}
      initialPage={initialPage}
      onPageChange={(page) => storePage(id, page)}
      initialZoom={initialZoom}
      onZoomChange={(zoom) => storeZoom(id, zoom)}
      onPageCount={(count) => void layouts.update(id, (before) => reconcilePages(before, count), { history: false })}
      onRefresh={read}
      onExportPdf={security.exportPdf}
      sendPdfPages={host.sendPdfPages}
      isPdfRequested={pdfRequested}
      onPdfRequestTaken={() => setPdfRequested(false)}
      renderStoryEditor={(story) => <SceneOnPages {...story} onWrite={write} onLeave={steps.keep} />}
      onFillPage={steps.fillPage}
      onRead={keepPlace}
    />
  );
}

/**
 * Made once, outside the component, so the labels stay the same object between draws. Only the
 * loading text differs: without a book there is nothing to wait for, and the message says so.
 */
const LABELS_WITHOUT_BOOK = { ...layoutLabels, loading: t("layoutScreen.bookGone") };
