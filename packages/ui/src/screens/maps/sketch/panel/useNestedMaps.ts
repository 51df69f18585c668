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
import { useState } from "react";
import { t } from "../../../../i18n/t";
import { useController } from "../../../../state/useProject";
import type { MapChange } from "../../desk/useDesk";
import type { SketchSession } from "../sketchSession";

export interface NestedMaps {
  readonly boardId: string;
  /** A new map is being saved. */
  readonly isBusy: boolean;
  readonly createFromMark: (mark: SketchMark) => Promise<void>;
  readonly createFromShape: (shape: SketchShape) => Promise<void>;
}

/** New maps that begin at something on this one. Each opens as soon as the way to it is on this map. */
export function useNestedMaps({ board, data, edit, nameOf, openMap }: SketchSession): NestedMaps {
  const { boards } = useController();
  const [isBusy, setIsBusy] = useState(false);

  async function create(name: string, map: SketchData, link: (mapId: string) => MapChange): Promise<void> {
    if (isBusy) return;
    setIsBusy(true);
    const made = await boards.create("sketch", name, map);
    setIsBusy(false);
    if (!made) return;
    edit(link(made.id));
    openMap(made.id);
  }

  return {
    boardId: board.id,
    isBusy,
    createFromMark(mark) {
      const name = nameOf(mark) || t(`boards.sketch.kinds.${mark.kind}`);
      return create(name, newSketchForLevel(levelForMark(mark.kind)), (mapId) => {
        return (map) => updateMark(map, mark.id, { mapId });
      });
    },
    async createFromShape(shape) {
      const derived = deriveMapFromShape(data, shape.id);
      if (!derived) return;
      const name = derived.name || `${board.name}: ${t(`boards.sketch.kinds.${shape.kind}`)}`;
      const [x, middle] = derived.anchor;
      // The name of the terrain stands in its middle, and the flag below, where it hides nothing.
      const y = derived.name ? middle + 0.3 * shape.nameSize * data.scales.text + MARK_BOX * data.scales.marks : middle;
      const flagId = newId();
      await create(name, derived.data, (mapId) => (map) => {
        return updateMark(addMark(map, { kind: "flag", x, y, label: name }, flagId), flagId, { mapId });
      });
    },
  };
}
