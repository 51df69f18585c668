import { type AssetRecord, MAX_TITLE, usedTags } from "@marlevo/core";
import { Button, Dialog, Field, leaveOnEnter, TextInput, useDraft } from "@marlevo/kit";
import { useRef } from "react";
import { LoreImage } from "../../../components/images/LoreImage";
import { TagEditor } from "../../../components/TagEditor";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import "./ImageViewer.css";

export interface ImageViewerProps {
  readonly asset: AssetRecord;
  readonly onClose: () => void;
}

/** One picture as a whole, with its name and its tags. */
export function ImageViewer({ asset: { id, name, tags = [] }, onClose }: ImageViewerProps) {
  const { assets } = useController();
  const closeButton = useRef<HTMLButtonElement>(null);
  const draft = useDraft<HTMLInputElement>(name, (typed) => void assets.rename(id, typed));

  function remove(): void {
    void assets.remove(id);
    onClose();
  }

  return (
    <Dialog
      title={t("lore.viewer.label", { name })}
      width={760}
      picture={<LoreImage isWhole id={id} alt={name} className="mlv-viewer__picture" />}
      initialFocus={closeButton}
      onClose={onClose}
      actions={
        <>
          <Button kind="quiet" onClick={remove}>
            {t("lore.viewer.remove")}
          </Button>
          <Button ref={closeButton} onClick={onClose}>
            {t("lore.viewer.close")}
          </Button>
        </>
      }
    >
      <div className="mlv-viewer__fields">
        <Field label={t("lore.viewer.name")}>
          <TextInput own maxLength={MAX_TITLE} onKeyDown={leaveOnEnter} {...draft} />
        </Field>
        <Field group label={t("lore.viewer.tags")}>
          <div className="mlv-viewer__tags">
            <TagEditor
              label={t("lore.viewer.tags")}
              tags={tags}
              onChange={(typed) => void assets.setTags(id, typed)}
              suggest={(state) => usedTags(state.assets)}
            />
          </div>
        </Field>
      </div>
    </Dialog>
  );
}
