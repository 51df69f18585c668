import { ImageIcon, MenuButton } from "@marlevo/kit";
import { useLabels } from "../workspace/labels";
import type { LayoutImages } from "./layoutImages";

interface ImageToolProps {
  readonly images: LayoutImages;
  readonly onInsert: (imageId: string) => void;
}

/** Puts a picture of the project on the page, or a new one. */
export function ImageTool({ images: { assets, add }, onInsert }: ImageToolProps) {
  const { toolImage, imageAdd, imageNone } = useLabels();

  async function addNew(): Promise<void> {
    const [first] = await add();
    if (first) onInsert(first.id);
  }

  const stored = assets.map(({ id, name }) => ({ text: name, onChoose: () => onInsert(id) }));
  return (
    <MenuButton
      icon={<ImageIcon />}
      label={toolImage}
      items={[
        { text: imageAdd, onChoose: () => void addNew() },
        ...(stored.length > 0 ? stored : [{ text: imageNone }]).map((item, index) => ({ ...item, apart: index === 0 })),
      ]}
    />
  );
}
