import type { Board, MarkKind } from "@marlevo/core";
import type { ImageToPlace } from "../SketchStage";
import type { SketchSession } from "../sketchSession";
import { ItemList } from "./ItemList";

interface SketchPanelProps {
  readonly board: Board;
  readonly session: SketchSession;
  readonly markKind: MarkKind;
  readonly onMarkKind: (kind: MarkKind) => void;
  readonly image: ImageToPlace | null;
  readonly onImage: (image: ImageToPlace) => void;
}

export function SketchPanel({ session }: SketchPanelProps) {
  const { data, nameOf, chosen, choose, setTool } = session;
  return (
    <ItemList
      data={data}
      nameOf={nameOf}
      chosen={chosen}
      onChoose={(ref) => {
        setTool("select");
        choose(ref);
      }}
    />
  );
}
