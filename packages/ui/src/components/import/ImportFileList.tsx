/*
 * Draws the scanned files as a scrolling list in which each can be included or left out, and split
 * by chapters or not. The virtualizer reads the scroll position of the list and answers with the
 * indexes and offsets of the rows to draw. An empty first item as high as all rows together gives
 * the scrollbar its true length. The ticks are derived from the importer state, and a click goes
 * to the controller.
 */
import { formatSize, type ImportFileEntry } from "@marlevo/core";
import { Checkbox, classes } from "@marlevo/kit";
import { useVirtualizer } from "@tanstack/react-virtual";
import { useRef } from "react";
import { t } from "../../i18n/t";
import type { ImporterState } from "../../state/projectState";
import { useController } from "../../state/useProject";

/**
 * Rows are not measured, so offsets are multiples of this: row 50 starts at 2000 px. A row drawn
 * at another height would overlap the next or leave a gap.
 */
const ROW_HEIGHT_PX = 40;

/** There may be a hundred thousand, so only those in sight are drawn. */
export function ImportFileList(importer: Extract<ImporterState, { step: "preview" }>) {
  const { toggleFile, toggleSplit } = useController().importer;
  const { scan, excluded, splitOff, settings } = importer;
  const scroller = useRef<HTMLUListElement>(null);
  const virtualizer = useVirtualizer({
    count: scan.files.length,
    estimateSize: () => ROW_HEIGHT_PX,
    overscan: 8,
    initialRect: { width: 560, height: 240 },
    getScrollElement: () => scroller.current,
  });

  function drawRow({ path, relativePath: name, format, size }: ImportFileEntry, start: number) {
    // Both sets hold exceptions: a path in neither is included and split. An excluded file shows
    // its split box unticked and disabled, whatever splitOff says.
    const isIncluded = !excluded.has(path);
    return (
      <li key={path} className="mlv-import__file" style={{ top: start }}>
        <Checkbox
          className={classes("mlv-import__path", !isIncluded && "mlv-muted")}
          label={<span className="mlv-own mlv-cut">{name}</span>}
          aria-label={t("import.include", { name })}
          title={name}
          checked={isIncluded}
          onChange={() => toggleFile(path)}
        />
        <span className="mlv-small">{format}</span>
        <span className="mlv-small mlv-import__size">{formatSize(size)}</span>
        {settings.recognizeStyles && settings.splitByChapters && (
          <Checkbox
            label={t("import.splitFile")}
            aria-label={t("import.splitNamed", { name })}
            disabled={!isIncluded}
            checked={isIncluded && !splitOff.has(path)}
            onChange={() => toggleSplit(path)}
          />
        )}
      </li>
    );
  }

  return (
    <ul ref={scroller} className="mlv-import__files" aria-label={t("import.files")}>
      <li aria-hidden="true" style={{ height: virtualizer.getTotalSize() }} />
      {virtualizer.getVirtualItems().map(({ index, start }) => {
        // An index without a file draws nothing.
        const file = scan.files[index];
        return file && drawRow(file, start);
      })}
    </ul>
  );
}
