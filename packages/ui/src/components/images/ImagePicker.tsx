/*
 * Shows the live images of the project in a dialog to choose one from, with buttons to upload, to
 * take the current picture away and to cancel. The outcome leaves through `onPick` or `onClose`;
 * the picker does not close itself, so the caller has to take it off the screen.
 */
import { liveImages } from "@marlevo/core";
import { Button, Dialog, EmptyText } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { ImageGrid } from "./ImageGrid";

export interface ImagePickerProps {
  readonly current?: string | null | undefined;
  /** null takes the picture away. */
  readonly onPick: (id: string | null) => void;
  readonly onClose: () => void;
}

/** Chooses the picture of a ficha or of a map. */
export function ImagePicker({ current, onPick, onClose }: ImagePickerProps) {
  const { assets } = useController();
  const images = useProject((state) => liveImages(state.assets));

  async function upload(): Promise<void> {
    // Of several images added at once the first live one is picked. If there is none, nothing is
    // picked and the dialog stays open.
    const [first] = liveImages(await assets.addFromDialog());
    if (first) onPick(first.id);
  }

  return (
    <Dialog
      title={t("lore.picker.title")}
      width={760}
      onClose={onClose}
      actions={
        <>
          <Button onClick={() => void upload()}>{t("lore.picker.upload")}</Button>
          {current && <Button onClick={() => onPick(null)}>{t("lore.picker.remove")}</Button>}
          <Button onClick={onClose}>{t("lore.picker.cancel")}</Button>
        </>
      }
    >
      {images.length > 0 ? (
        <ImageGrid
          images={images}
          labelOf={(name) => t("lore.picker.choose", { name })}
          onChoose={onPick}
          currentId={current ?? null}
        />
      ) : (
        <EmptyText>{t("lore.picker.empty")}</EmptyText>
      )}
    </Dialog>
  );
}
