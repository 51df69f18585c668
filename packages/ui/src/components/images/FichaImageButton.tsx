import { type AssetRecord, type BinderNode, liveImages } from "@marlevo/core";
import { Button, type ButtonProps } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { ImagePicker } from "./ImagePicker";

export interface FichaImageButtonProps extends Omit<ButtonProps, "onClick"> {
  readonly node: BinderNode;
}

/** Chooses the picture of a ficha. Without a text of its own, it tells whether there is one. */
export function FichaImageButton({ node, children, ...rest }: FichaImageButtonProps) {
  const { setNodeInfo } = useController();
  const [isPicking, setIsPicking] = useState(false);
  const picture = useFichaImage(node);

  function pick(image: string | null): void {
    setNodeInfo(node.id, { image });
    setIsPicking(false);
  }

  return (
    <>
      <Button {...rest} onClick={() => setIsPicking(true)}>
        {children ?? t(picture ? "lore.fichas.changeImage" : "lore.fichas.addImage")}
      </Button>
      {isPicking && <ImagePicker current={node.image} onPick={pick} onClose={() => setIsPicking(false)} />}
    </>
  );
}

/** Nothing for a picture that has been taken out of the gallery. */
export function useFichaImage({ image }: BinderNode): AssetRecord | undefined {
  return useProject((state) => liveImages(state.assets).find(({ id }) => id === image));
}
