/*
 * Puts together the side panel of the sketch editor from the session and the current tool. What
 * the tool needs comes first: a hint for the brush, or a palette for images and marks. The
 * settings of the map, the children, the chosen thing and the list of all things follow in that
 * order. A pick in the list goes to the session's find, while a pick in a palette goes to the
 * callbacks of the parent, which holds the kind and the image to place.
 */
import type { MarkKind } from "@marlevo/core";
import { PanelSection } from "@marlevo/kit";
import type { ReactNode } from "react";
import { t } from "../../../../i18n/t";
import { MapImagePicker } from "../../desk/MapImagePicker";
import { type ImageToPlace, usePickImage } from "../../desk/usePickImage";
import { SketchPalette } from "../../glyphs/SketchPalette";
import type { SketchSession } from "../sketchSession";
import { ChosenDetails } from "./ChosenDetails";
import { GroundSection } from "./GroundSection";
import { ItemList } from "./ItemList";
import "./SketchPanel.css";
import { WholeMap } from "./WholeMap";

interface SketchPanelProps {
  readonly session: SketchSession;
  readonly markKind: MarkKind;
  readonly onMarkKind: (kind: MarkKind) => void;
  readonly image: ImageToPlace | null;
  /**
   * Taken from the hook's own signature, so the two cannot drift apart.
   */
  readonly onImage: Parameters<typeof usePickImage>[0];
  /** Stands below what holds for the whole map. */
  readonly children: ReactNode;
}

/** All that can be said about a map, and everything on it without the pointer. */
export function SketchPanel(props: SketchPanelProps) {
  const { session, markKind, onMarkKind, image, onImage, children } = props;
  // Choosing from the list uses find and not the session's choose.
  const { data, nameOf, tool, chosen, find } = session;
  const pickImage = usePickImage(onImage);
  return (
    <>
      {tool === "brush" && (
        <PanelSection title={t("boards.sketch.brush")}>
          <p className="mlv-small">{t("boards.sketch.brushHint")}</p>
        </PanelSection>
      )}
      {(tool === "image" || tool === "mark") && (
        <div key={tool} ref={bringIntoSight}>
          {tool === "image" && <MapImagePicker value={image?.assetId ?? null} onPick={pickImage} />}
          {tool === "mark" && <SketchPalette level={data.level} value={markKind} onPick={onMarkKind} />}
        </div>
      )}
      <GroundSection session={session} />
      <WholeMap session={session} />
      {children}
      <ChosenDetails session={session} />
      <ItemList data={data} nameOf={nameOf} chosen={chosen} onChoose={find} />
    </>
  );
}

/**
 * Used as a ref, so React calls it with the element on mounting and with null on unmounting, which
 * is skipped. It has to stay outside the component: a new function on each render would be called
 * again each time and keep pulling the panel back. The key on the wrapper makes a switch between
 * the two palettes mount anew and scroll again.
 */
function bringIntoSight(palette: HTMLElement | null): void {
  palette?.scrollIntoView({ block: "start" });
}
