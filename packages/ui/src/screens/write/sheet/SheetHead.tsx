import { type BinderNode, liveImages, MAX_SYNOPSIS, MAX_TITLE } from "@marlevo/core";
import { Button, leaveOnEnter, useDraft } from "@marlevo/kit";
import { useState } from "react";
import { ImagePicker } from "../../../components/images/ImagePicker";
import { LoreImage } from "../../../components/images/LoreImage";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { useWorkspace } from "../../../state/workspace";
import { requestWriteFocus } from "../../../state/writeFocus";

interface OfFicha {
  readonly node: BinderNode;
}

/** Who or what the ficha is about. */
export function SheetHead({ node }: OfFicha) {
  const { setSheetView } = useWorkspace.getState();

  function showAsText(): void {
    requestWriteFocus();
    setSheetView(false);
  }

  return (
    <header className="mlv-sheet__head">
      <Portrait node={node} />
      <div>
        <NameField node={node} />
        <TaglineField node={node} />
        <Button kind="link" onClick={showAsText}>
          {t("sheet.asText")}
        </Button>
      </div>
    </header>
  );
}

function Portrait({ node: { id, title, image } }: OfFicha) {
  const { setNodeInfo } = useController();
  const [isPicking, setIsPicking] = useState(false);
  const picture = useProject((state) => liveImages(state.assets).find((asset) => asset.id === image));

  function pick(imageId: string | null): void {
    setNodeInfo(id, { image: imageId });
    setIsPicking(false);
  }

  return (
    <div>
      <div className="mlv-sheet__portrait">
        {picture ? (
          <LoreImage id={picture.id} alt={t("lore.fichas.imageOf", { title })} />
        ) : (
          <span aria-hidden="true">{title.charAt(0).toLocaleUpperCase("es")}</span>
        )}
      </div>
      <Button kind="quiet" onClick={() => setIsPicking(true)}>
        {t(picture ? "lore.fichas.changeImage" : "lore.fichas.addImage")}
      </Button>
      {isPicking && <ImagePicker current={image} onPick={pick} onClose={() => setIsPicking(false)} />}
    </div>
  );
}

function NameField({ node: { id, title } }: OfFicha) {
  const { rename } = useController();
  const draft = useDraft<HTMLInputElement>(title, (typed) => rename(id, typed));
  return (
    <input
      type="text"
      className="mlv-sheet__line mlv-title"
      aria-label={t("sheet.name")}
      maxLength={MAX_TITLE}
      onKeyDown={leaveOnEnter}
      {...draft}
    />
  );
}

/** The same text as the synopsis beside it, so its paragraphs stay. */
function TaglineField({ node: { id, synopsis = "" } }: OfFicha) {
  const { setNodeInfo } = useController();
  const draft = useDraft<HTMLTextAreaElement>(synopsis, (typed) => setNodeInfo(id, { synopsis: typed }));
  return (
    <textarea
      rows={1}
      className="mlv-sheet__line mlv-sheet__tagline"
      aria-label={t("sheet.tagline")}
      placeholder={t("sheet.taglineHint")}
      maxLength={MAX_SYNOPSIS}
      onKeyDown={leaveOnEnter}
      {...draft}
    />
  );
}
