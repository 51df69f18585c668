import { liveImages } from "@marlevo/core";
import { Button, classes, EmptyText, Screen, ScreenHead } from "@marlevo/kit";
import { type DragEvent, useState } from "react";
import { ImageGrid } from "../../../components/images/ImageGrid";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { usePageKeyboard } from "../usePageKeyboard";
import "./ImageGallery.css";
import { ImageViewer } from "./ImageViewer";

/** The pictures that belong to the world of the book. New ones come through a dialog, or are dropped here. */
export function ImageGallery() {
  const { assets } = useController();
  const images = useProject((state) => liveImages(state.assets));
  const page = usePageKeyboard();
  const [openId, setOpenId] = useState<string | null>(null);
  const { isOver, handlers } = useFileDrop((files) => void assets.addFiles(files));
  const open = images.find(({ id }) => id === openId);

  return (
    <Screen
      ref={page}
      aria-label={t("lore.images.title")}
      className={classes("mlv-gallery", isOver && "mlv-gallery--over")}
      {...handlers}
    >
      <ScreenHead title={t("lore.images.title")} hint={t("lore.images.hint")}>
        <Button kind="primary" onClick={() => void assets.addFromDialog()}>
          {t("lore.images.add")}
        </Button>
      </ScreenHead>
      {images.length > 0 ? (
        <ImageGrid images={images} labelOf={(name) => t("lore.images.open", { name })} onChoose={setOpenId} />
      ) : (
        <EmptyText>{t("lore.images.empty")}</EmptyText>
      )}
      {open && <ImageViewer asset={open} onClose={() => setOpenId(null)} />}
    </Screen>
  );
}

function useFileDrop(onDrop: (files: readonly File[]) => void) {
  const [isOver, setIsOver] = useState(false);
  return {
    isOver,
    handlers: {
      onDragOver(event: DragEvent) {
        if (!event.dataTransfer.types.includes("Files")) return;
        event.preventDefault();
        setIsOver(true);
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) setIsOver(false);
      },
      onDrop(event: DragEvent) {
        event.preventDefault();
        setIsOver(false);
        onDrop([...event.dataTransfer.files]);
      },
    },
  };
}
