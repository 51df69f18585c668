import type { Board, MarkKind, SketchRef } from "@marlevo/core";
import { type ReactNode, useCallback } from "react";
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
  readonly board: Board;
  readonly session: SketchSession;
  readonly markKind: MarkKind;
  readonly onMarkKind: (kind: MarkKind) => void;
  readonly image: ImageToPlace | null;
  readonly onImage: Parameters<typeof usePickImage>[0];
  /** Stands below what holds for the whole map. */
  readonly children: ReactNode;
}

/** All that can be said about a map, and everything on it without the pointer. */
export function SketchPanel(props: SketchPanelProps) {
  const { board, session, markKind, onMarkKind, image, onImage, children } = props;
  const { data, nameOf, tool, setTool, chosen, choose } = session;
  const pickImage = usePickImage(onImage);
  const chooseFromList = useCallback(
    (ref: SketchRef) => {
      setTool("select");
      choose(ref);
    },
    [setTool, choose],
  );
  return (
    <>
      {(tool === "image" || tool === "mark") && (
        <div key={tool} ref={bringIntoSight}>
          {tool === "image" && <MapImagePicker value={image?.assetId ?? null} onPick={pickImage} />}
          {tool === "mark" && <SketchPalette level={data.level} value={markKind} onPick={onMarkKind} />}
        </div>
      )}
      <GroundSection session={session} />
      <WholeMap session={session} />
      {children}
      <ChosenDetails board={board} session={session} />
      <ItemList data={data} nameOf={nameOf} chosen={chosen} onChoose={chooseFromList} />
    </>
  );
}

function bringIntoSight(palette: HTMLElement | null): void {
  palette?.scrollIntoView({ block: "start" });
}
