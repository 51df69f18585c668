import type { LayoutBundle } from "@marlevo/core";
import { IconButton, PageAddAfterIcon, PageAddBeforeIcon, PageRemoveIcon } from "@marlevo/kit";
import {
  applyMasterToPages,
  chapterTitleIn,
  type Flow,
  framesOnPage,
  insertPage,
  removePage,
} from "@marlevo/layout-engine";
import { useDeferredValue, useMemo } from "react";
import type { PageTurning } from "../canvas/usePageTurning";
import { PagesPanel } from "../panels/PagesPanel";
import { useLabels } from "../workspace/labels";

interface PagesDockProps {
  readonly bundle: LayoutBundle;
  readonly flow: Flow;
  readonly turning: PageTurning;
  readonly inMaster: boolean;
  readonly onChange: (update: (bundle: LayoutBundle) => LayoutBundle) => void;
  readonly onGo: PageTurning["goTo"];
  readonly onEditMaster: () => void;
}

/** The pages of the book, and what can be done with the one at which the author is. */
export function PagesDock(props: PagesDockProps) {
  const { bundle, turning, inMaster } = props;
  // A letter typed on a page is there before the small pages follow.
  const flow = useDeferredValue(props.flow);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the ways to change something do the same as before
  return useMemo(() => <Pages {...props} flow={flow} />, [bundle, flow, turning.page, turning.count, inMaster]);
}

function Pages({ bundle, flow, turning, inMaster, onChange, onGo, onEditMaster }: PagesDockProps) {
  const labels = useLabels();
  const { document, masters, pages, styles } = bundle;
  const { page, count } = turning;
  const stored = pages[page];
  const isOff = inMaster || !stored;
  const framesOf = (index: number) => framesOnPage(bundle, index, flow);
  return (
    <PagesPanel
      count={count}
      facing={document.facingPages}
      active={page}
      pageSize={document.defaultPageSize}
      framesOf={framesOf}
      chapterOn={(index) => {
        const text = framesOf(index).flatMap(({ content }) => (content.kind === "story" ? content.slices : []));
        return chapterTitleIn(text, styles);
      }}
      masters={masters}
      activeMasterId={(stored ? stored.masterId : masters[0]?.id) ?? null}
      labels={labels}
      onGo={onGo}
      onApplyMaster={(id) => stored && onChange((before) => applyMasterToPages(before, [stored.id], id))}
      onApplyMasterToAll={(id) => onChange((before) => applyMasterToPages(before, null, id))}
      onEditMaster={onEditMaster}
      actions={
        <>
          <IconButton
            icon={<PageAddBeforeIcon />}
            label={labels.pageAddBefore}
            disabled={isOff}
            onClick={() => onChange((before) => insertPage(before, page))}
          />
          <IconButton
            icon={<PageAddAfterIcon />}
            label={labels.pageAddAfter}
            disabled={isOff}
            onClick={() => {
              onChange((before) => insertPage(before, page + 1));
              onGo(page + 1, true);
            }}
          />
          <IconButton
            icon={<PageRemoveIcon />}
            label={labels.pageRemove}
            disabled={isOff}
            onClick={() => onChange((before) => removePage(before, page))}
          />
        </>
      }
    />
  );
}
