import {
  arrangeSheet,
  type BinderNode,
  EMPTY_DOCUMENT,
  parseSheet,
  type SceneContent,
  type SceneNode,
} from "@marlevo/core";
import { classes } from "@marlevo/kit";
import { useId, useState } from "react";
import { SceneEditor, type SceneEditorProps } from "../../../editor/SceneEditor";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { SheetHead } from "./SheetHead";
import "./SheetView.css";
import { createSheetText, PREAMBLE } from "./sheetText";

export interface SheetViewProps {
  readonly node: BinderNode;
  /** Read once, as by the editor of a scene. */
  readonly content: SceneContent;
  readonly loadKey: number;
}

/** A ficha as a form to fill in: each subtitle of its text is a field. */
export function SheetView({ node, content, loadKey }: SheetViewProps) {
  const { documentChanged } = useController();
  const [sheet] = useState(() => parseSheet(content));
  const [groups] = useState(() => arrangeSheet(node.loreKind, sheet.sections));
  const [changeText] = useState(() => createSheetText(sheet));

  const box = (place: number, title: string, blocks: readonly SceneNode[]) => (
    <SheetBox
      key={place}
      title={title}
      blocks={blocks}
      onChange={(read, words) => {
        const whole = changeText(place, { read, words });
        documentChanged(loadKey, whole.read, whole.words);
      }}
    />
  );

  return (
    <div className="mlv-sheet">
      <SheetHead node={node} />
      {sheet.preamble.length > 0 && (
        <div className="mlv-sheet__group mlv-sheet__group--wide">
          {box(PREAMBLE, t("sheet.preamble"), sheet.preamble)}
        </div>
      )}
      {groups.map(({ id, size, columns, indices }) => (
        <div
          key={id}
          className={classes("mlv-sheet__group", `mlv-sheet__group--${size}`)}
          style={{ "--columns": columns }}
        >
          {indices.map((index) => {
            const section = sheet.sections[index];
            return section && box(index + 1, section.title || t("sheet.untitledField"), section.blocks);
          })}
        </div>
      ))}
    </div>
  );
}

interface SheetBoxProps extends Pick<SceneEditorProps, "onChange"> {
  readonly title: string;
  readonly blocks: readonly SceneNode[];
}

/** A field, written in like any scene. */
function SheetBox({ title, blocks, onChange }: SheetBoxProps) {
  const isLocked = useProject((state) => state.editing?.isLocked);
  const id = useId();
  return (
    <section className="mlv-sheet__box" aria-labelledby={id}>
      <h3 id={id} className="mlv-label">
        {title}
      </h3>
      <SceneEditor
        label={title}
        content={blocks.length > 0 ? { type: "doc", content: blocks } : EMPTY_DOCUMENT}
        isLocked={isLocked}
        onChange={onChange}
      />
    </section>
  );
}
