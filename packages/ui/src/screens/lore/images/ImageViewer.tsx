import { type AssetRecord, MAX_TITLE, usedTags } from "@marlevo/core";
import { Button, Dialog, Field, leaveOnEnter, TextInput, useDraft } from "@marlevo/kit";
import { useState } from "react";
import { LoreImage } from "../../../components/images/LoreImage";
import { Question } from "../../../components/Question";
import { TagEditor } from "../../../components/TagEditor";
import { t } from "../../../i18n/t";
import { useKeptOpen } from "../../../state/useKeptOpen";
import { useController } from "../../../state/useProject";
import "./ImageViewer.css";

export interface ImageViewerProps {
  readonly asset: AssetRecord;
  readonly onClose: () => void;
}

/** One picture as a whole, with its name and its tags. */
export function ImageViewer({ asset: { id, name, tags = [] }, onClose }: ImageViewerProps) {
  const { assets } = useController();
  useKeptOpen("assets", id);
  const [isLeaving, setIsLeaving] = useState(false);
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
      onClose={onClose}
      actions={
        isLeaving ? (
          <Question
            text={t("lore.viewer.removeQuestion", { name })}
            yes={t("lore.viewer.removeYes")}
            no={t("lore.viewer.removeNo")}
            onYes={remove}
            onNo={() => setIsLeaving(false)}
          />
        ) : (
          <>
            <Button kind="quiet" onClick={() => setIsLeaving(true)}>
              {t("lore.viewer.remove")}
            </Button>
            <Button autoFocus onClick={onClose}>
              {t("lore.viewer.close")}
            </Button>
          </>
        )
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
