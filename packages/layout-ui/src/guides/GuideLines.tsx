import type { PageGuide } from "@marlevo/core";
import type { PageGeometry } from "@marlevo/layout-engine";
import type { KeyboardEvent } from "react";
import { useCell } from "../workspace/cell";
import { useLabels } from "../workspace/labels";
import "./guides.css";
import type { Guides } from "./useGuides";

interface GuideLinesProps {
  readonly page: number;
  readonly geometry: PageGeometry;
  readonly lines: readonly PageGuide[];
  readonly guides: Guides;
  readonly isActive: boolean;
}

/** The guides over a page. Each can be dragged, or moved with the arrow keys. */
export function GuideLines({ page, geometry, lines, guides, isActive }: GuideLinesProps) {
  const labels = useLabels();
  const dragged = useCell(guides.dragged, (guide) => guide.page === page);

  function onKeyDown(key: KeyboardEvent, guide: PageGuide): void {
    const step = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }[key.key];
    if (step) guides.move(page, guide, guide.position + step * (key.shiftKey ? 5 : 0.5));
    else if (key.key === "Delete" || key.key === "Backspace") guides.remove(page, guide.id);
    else return;
    key.preventDefault();
    key.stopPropagation();
  }

  return lines.map((guide) => {
    const position = dragged?.id === guide.id ? dragged.position : guide.position;
    const isVertical = guide.orientation === "vertical";
    return (
      // biome-ignore lint/a11y/useSemanticElements: a rule can't be moved
      <div
        key={guide.id}
        role="separator"
        aria-label={isVertical ? labels.guideVertical : labels.guideHorizontal}
        aria-orientation={guide.orientation}
        aria-valuenow={guide.position}
        tabIndex={isActive ? 0 : -1}
        hidden={position === null}
        className={`mlv-guide mlv-guide--${guide.orientation}`}
        style={
          isVertical
            ? { left: `${(100 * (position ?? 0)) / geometry.width}%` }
            : { top: `${(100 * (position ?? 0)) / geometry.height}%` }
        }
        onPointerDown={(press) => guides.drag(page, guide, press)}
        onDoubleClick={(press) => {
          press.stopPropagation();
          guides.remove(page, guide.id);
        }}
        onKeyDown={(key) => onKeyDown(key, guide)}
      />
    );
  });
}

/** A new guide under the pointer, on its way from the ruler. */
export function NewGuide({ dragged }: Pick<Guides, "dragged">) {
  const guide = useCell(dragged, ({ id, position }) => id === null && position !== null);
  if (!guide) return null;
  const { orientation, clientX, clientY } = guide;
  return (
    <div
      className={`mlv-new-guide mlv-new-guide--${orientation}`}
      style={orientation === "vertical" ? { left: clientX } : { top: clientY }}
    />
  );
}
