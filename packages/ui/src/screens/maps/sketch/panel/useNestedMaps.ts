/*
 * Creates maps for the inside of a place or a terrain and leaves a way to them on the current map.
 * Both ways work out a name and the data of the new map, then share one routine that creates the
 * board, links it and opens it. A mark gets the new id itself, while a terrain gets a flag that
 * carries it.
 */
import {
  addMark,
  deriveMapFromShape,
  levelForMark,
  MARK_BOX,
  newId,
  newSketchForLevel,
  type SketchData,
  type SketchMark,
  type SketchShape,
  updateMark,
} from "@marlevo/core";
import { t } from "../../../../i18n/t";
import { useController } from "../../../../state/useProject";
import type { MapChange } from "../../desk/useDesk";
import type { SketchSession } from "../sketchSession";

export interface NestedMaps {
  readonly boardId: string;
  readonly createFromMark: (mark: SketchMark) => void;
  readonly createFromShape: (shape: SketchShape) => void;
}

/** New maps that begin at something on this one, which shows the way to them from then on. */
export function useNestedMaps({ board, data, edit, nameOf, openMap }: SketchSession): NestedMaps {
  const { boards } = useController();

  // The order matters: the board has to exist before its id can be linked, and the link is written
  // to the current map before the editor is asked to open the other one.
  function create(name: string, map: SketchData, link: (mapId: string) => MapChange): void {
    const { id } = boards.create("sketch", name, map);
    edit(link(id));
    openMap(id);
  }

  return {
    boardId: board.id,
    createFromMark(mark) {
      const name = nameOf(mark) || t(`boards.sketch.kinds.${mark.kind}`);
      create(name, newSketchForLevel(levelForMark(mark.kind)), (mapId) => {
        return (map) => updateMark(map, mark.id, { mapId });
      });
    },
    createFromShape(shape) {
      const derived = deriveMapFromShape(data, shape.id);
      // Without a derived map nothing is created, linked or opened.
      if (!derived) return;
      const name = derived.name || `${board.name}: ${t(`boards.sketch.kinds.${shape.kind}`)}`;
      // With the middle at 500, a name size of 40 and a text scale of 1, the flag moves down by 12
      // plus the scaled mark box. A terrain without a name keeps it at 500.
      const [x, middle] = derived.anchor;
      // The name of the terrain stands in its middle, and the flag below, where it hides nothing.
      const y = derived.name ? middle + 0.3 * shape.nameSize * data.scales.text + MARK_BOX * data.scales.marks : middle;
      // Made before the edit, so that adding the flag and linking it in one change both use the
      // same id.
      const flagId = newId();
      create(name, derived.data, (mapId) => (map) => {
        return updateMark(addMark(map, { kind: "flag", x, y, label: name }, flagId), flagId, { mapId });
      });
    },
  };
}
