/*
 * Ties a place to the map of its inside. With a map found for the mark, it offers to open that map
 * or to undo the tie; without one, it offers to create a new map or to link one that exists. Only
 * the mark changes here: unlinking sets its mapId to null and leaves the other board as it is.
 */
import { drawnMaps, type SketchMark, updateMark } from "@marlevo/core";
import { Button, Field, Links, Select } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { useProject } from "../../../../state/useProject";
import type { SketchSession } from "../sketchSession";
import type { NestedMaps } from "./useNestedMaps";

interface OwnMapProps {
  readonly session: SketchSession;
  readonly mark: SketchMark;
  readonly nested: NestedMaps;
}

/** The map that shows the inside of a place. One that was taken away counts as none. */
export function OwnMap({ session, mark, nested }: OwnMapProps) {
  const { edit, mapOf, openMap } = session;
  // The board being edited is left out, so a place cannot be linked from here to the map it stands
  // on.
  const others = drawnMaps(useProject((state) => state.boards)).filter(({ id }) => id !== nested.boardId);
  // Goes through the session's mapOf and not through mark.mapId, since the stored id may outlive
  // its map.
  const mapId = mapOf(mark);
  const link = (id: string | null) => edit((map) => updateMark(map, mark.id, { mapId: id }));
  if (mapId) {
    return (
      <Field group label={t("boards.sketch.ownMap")}>
        <Links>
          <Button kind="link" onClick={() => openMap(mapId)}>
            {t("boards.sketch.openOwnMap")}
          </Button>
          <Button kind="link" onClick={() => link(null)}>
            {t("boards.sketch.unlinkMap")}
          </Button>
        </Links>
      </Field>
    );
  }
  // The select stays at the empty choice: once a map is linked, this branch gives way to the one
  // above. Picking the empty choice sends an empty id, which the handler ignores.
  return (
    <>
      <Field group label={t("boards.sketch.ownMap")}>
        <Button onClick={() => nested.createFromMark(mark)}>{t("boards.sketch.createOwnMap")}</Button>
      </Field>
      {others.length > 0 && (
        <Select
          label={t("boards.sketch.linkOwnMap")}
          value=""
          options={[
            { value: "", text: t("boards.sketch.noLinkChoice") },
            ...others.map(({ id, name }) => ({ value: id, text: name })),
          ]}
          onChange={(id) => id && link(id)}
        />
      )}
    </>
  );
}
