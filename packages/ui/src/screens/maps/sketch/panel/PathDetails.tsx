/*
 * Edits a line on the map: its name, kind, course, width and lettering. Most controls send a patch
 * with one field to updatePath through the local setter. Reversing has no field to patch and goes
 * straight to edit with reversePath. The points themselves are not changed by a control here other
 * than that button.
 */
import { PATH_KINDS, type PathPatch, reversePath, type SketchPath, updatePath } from "@marlevo/core";
import { Button, Checkbox, Select } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { ValueSlider } from "../../desk/ValueSlider";
import type { SketchSession } from "../sketchSession";
import { FontField } from "./FontField";

interface PathDetailsProps {
  readonly session: SketchSession;
  readonly path: SketchPath;
}

/**
 * The kinds, checkboxes and font read straight from the path passed in, so a change shows up once
 * the edited map comes back through the session.
 */
export function PathDetails({ session, path }: PathDetailsProps) {
  const { edit } = session;
  const { id } = path;
  // Sliders and the font pass a key, such as "w" for the width, which becomes "w-p1" on path "p1".
  // The name, kind and checkboxes pass none, so each of those changes reaches edit without a join
  // key.
  const set = (patch: PathPatch, key?: string) => edit((map) => updatePath(map, id, patch), key && `${key}-${id}`);
  return (
    <>
      <StoredText label={t("boards.sketch.name")} value={path.name} onSave={(name) => set({ name })} />
      <Select
        label={t("boards.sketch.kind")}
        value={path.kind}
        options={PATH_KINDS.map((value) => ({ value, text: t(`boards.sketch.kinds.${value}`) }))}
        onChange={(kind) => set({ kind })}
      />
      <div>
        <Checkbox label={t("boards.sketch.smooth")} checked={path.smooth} onChange={(smooth) => set({ smooth })} />
        <Checkbox label={t("boards.sketch.taper")} checked={path.taper} onChange={(taper) => set({ taper })} />
      </div>
      <ValueSlider
        label={t("boards.sketch.width")}
        {...{ value: path.width, min: 0.5, max: 40, step: 0.5 }}
        onChange={(width) => set({ width }, "w")}
      />
      <Button onClick={() => edit((map) => reversePath(map, id))}>{t("boards.sketch.reverse")}</Button>
      <ValueSlider
        label={t("boards.sketch.nameSize")}
        {...{ value: path.nameSize, min: 10, max: 200, step: 2 }}
        onChange={(nameSize) => set({ nameSize }, "ns")}
      />
      <FontField label={t("boards.sketch.nameFont")} value={path.font} onChange={(font) => set({ font }, "font")} />
      <p className="mlv-small">{t("boards.sketch.pointsHint")}</p>
    </>
  );
}
