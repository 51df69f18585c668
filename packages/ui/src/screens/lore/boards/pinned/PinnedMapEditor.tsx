/*
 * Joins the map with its pins, the panel beside it and the tools above, and holds what they share:
 * the chosen pin, the placing mode, the newest pin and whether the last one was refused. The map
 * and the panel report what the author does, and the handlers here turn it into edits of the
 * board, whose new data then flows back into both. Without a usable picture there is a hint in
 * place of the map, and the tool for placing is off.
 */
import {
  addPin,
  type Board,
  boardMap,
  isDeleted,
  type MapData,
  movePin,
  newId,
  removePin,
  setMapImage,
} from "@marlevo/core";
import { EmptyText, IconButton, Toolbar, ToolRule, useDrawingView } from "@marlevo/kit";
import { useMemo, useState } from "react";
import { ImagePicker } from "../../../../components/images/ImagePicker";
import { ZoomTools } from "../../../../components/ZoomTools";
import { t } from "../../../../i18n/t";
import { useProject } from "../../../../state/useProject";
import type { OpenEditorProps } from "../boardEditors";
import { BoardWithPanel } from "../editor/BoardWithPanel";
import { useBoard, useBoardEdit, useLinked, useThingName } from "../editor/useBoard";
import { useChosen } from "../editor/useChosen";
import { WayBackTools } from "../editor/WayBackTools";
import { MAP_VIEW, PinnedMap } from "./PinnedMap";
import { PinPanel } from "./PinPanel";

/**
 * How the pin was placed decides who takes the focus: after the pointer the box for its name,
 * after the keyboard the pin, ready for the arrows.
 */
interface NewPin {
  readonly id: string;
  readonly by: "pointer" | "keyboard";
}

/** A picture of the book's world with pins on its places. */
export function PinnedMapEditor({ boardId, foundId }: Pick<OpenEditorProps, "boardId" | "foundId">) {
  const board = useBoard(boardId);
  // Kept apart from Editor, so that the hooks there can count on a board; without one nothing is
  // shown.
  return board && <Editor board={board} foundId={foundId} />;
}

function Editor({ board, foundId }: { readonly board: Board; readonly foundId: string | undefined }) {
  const data = boardMap(board);
  const edit = useBoardEdit(board.id, boardMap);
  const linked = useLinked();
  const nameOf = useThingName();
  // Undefined as well when the picture is deleted, though the board still holds its id. The map
  // then gives way to the hint, and comes back if the picture does.
  const imageId = useProject(
    ({ assets }) => assets.find((asset) => asset.id === data.assetId && !isDeleted(asset))?.id,
  );
  const { chosenId, setChosenId, choose, details } = useChosen(foundId);
  const [isPlacing, setIsPlacing] = useState(false);
  const [isPicking, setIsPicking] = useState(false);
  // Stays set until the next pin is placed.
  const [newPin, setNewPin] = useState<NewPin>();
  const [isFull, setIsFull] = useState(false);
  // Starts from an assumed height of 0.75; PinnedMap sets the true limits when the picture has
  // loaded.
  const view = useDrawingView(MAP_VIEW);
  const pins = useMemo(() => data.pins.map((pin) => ({ ...pin, name: nameOf(pin) })), [data.pins, nameOf]);

  function place(x: number, y: number, by: "pointer" | "keyboard"): void {
    // Made here rather than taken from the result, so that the new pin can be chosen without
    // searching for it.
    const id = newId();
    const added = edit((map: MapData) => addPin(map, { x, y, label: t("boards.map.newPin") }, id));
    // Placing ends whether or not the pin was added: the tool serves for one pin at a time.
    setIsPlacing(false);
    // Also takes away an earlier alert as soon as a pin fits again.
    setIsFull(!added);
    if (!added) return;
    setNewPin({ id, by });
    choose(id);
  }

  return (
    <BoardWithPanel
      label={t("boards.map.label", { name: board.name })}
      panelLabel={t("boards.map.pins")}
      panel={
        <PinPanel
          pins={pins}
          linked={linked}
          edit={edit}
          chosenId={chosenId}
          nameId={newPin?.by === "pointer" ? newPin.id : undefined}
          isFull={isFull}
          details={details}
          onChoose={choose}
          onRemove={() => setChosenId(null)}
        />
      }
    >
      <Toolbar aria-label={t("boards.map.tools")}>
        <IconButton onClick={() => setIsPicking(true)}>
          {t(imageId ? "boards.map.changeImage" : "boards.map.chooseImage")}
        </IconButton>
        <IconButton pressed={isPlacing} disabled={!imageId} onClick={() => setIsPlacing(!isPlacing)}>
          {t(isPlacing ? "boards.map.placingOn" : "boards.map.place")}
        </IconButton>
        <ToolRule />
        <WayBackTools board={board} />
        <ToolRule />
        <ZoomTools view={view} />
      </Toolbar>
      {imageId ? (
        <PinnedMap
          key={imageId}
          name={board.name}
          imageId={imageId}
          pins={pins}
          view={view}
          chosenId={chosenId}
          isPlacing={isPlacing}
          moveId={newPin?.by === "keyboard" ? newPin.id : undefined}
          onPlace={place}
          onStopPlacing={() => setIsPlacing(false)}
          onChoose={(id) => (id === null ? setChosenId(null) : choose(id))}
          onMove={(id, x, y) => edit((map) => movePin(map, id, x, y))}
          onRemove={(id) => {
            edit((map) => removePin(map, id));
            // The same clearing as after a removal in the panel, for pins removed with the
            // keyboard.
            setChosenId(null);
          }}
        />
      ) : (
        <div className="mlv-stage mlv-pinned--none">
          <EmptyText>{t("boards.map.noImage")}</EmptyText>
        </div>
      )}
      {isPicking && (
        <ImagePicker
          current={data.assetId}
          onPick={(id) => {
            // The map is keyed by its picture, so another one mounts it anew, and the pins stay
            // hidden until the new height is known.
            edit((map) => setMapImage(map, id));
            setIsPicking(false);
          }}
          onClose={() => setIsPicking(false)}
        />
      )}
    </BoardWithPanel>
  );
}
