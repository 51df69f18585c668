/*
 * Lists the project's images, narrowed by a search on their names, and reports the one to be
 * placed. A press on an image and a newly added file both end in the same callback, and the owner
 * passes the current choice back in as the value.
 */
import { foldText, liveImages } from "@marlevo/core";
import { Button, EmptyText, PanelSection, SearchField } from "@marlevo/kit";
import { useMemo, useState } from "react";
import { ImageGrid } from "../../../components/images/ImageGrid";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import "./MapImagePicker.css";

interface MapImagePickerProps {
  /** The asset that is ready to be placed. */
  readonly value: string | null;
  readonly onPick: (assetId: string) => void;
}

/** The images of the project, beside the map on which one is placed. */
export function MapImagePicker({ value, onPick }: MapImagePickerProps) {
  const { assets } = useController();
  const images = useProject((state) => liveImages(state.assets));
  const [query, setQuery] = useState("");
  const found = useMemo(() => {
    // Names and query are folded in the same way before they are compared. An empty query is part
    // of every name, so it shows all images.
    const sought = foldText(query).trim();
    return images.filter(({ name }) => foldText(name).includes(sought));
  }, [images, query]);

  async function add(): Promise<void> {
    // If several files are added, only the first is picked; if none comes back, the choice stays
    // as it was.
    const [first] = liveImages(await assets.addFromDialog());
    if (first) onPick(first.id);
  }

  return (
    <PanelSection title={t("boards.images.picker")} className="mlv-map-images">
      <div>
        <Button onClick={() => void add()}>{t("boards.images.add")}</Button>
        <p className="mlv-small">{t("boards.images.formats")}</p>
      </div>
      {images.length === 0 ? (
        <EmptyText>{t("boards.images.none")}</EmptyText>
      ) : (
        <SearchField label={t("boards.images.search")} value={query} onChange={setQuery} />
      )}
      <ImageGrid images={found} labelOf={(name) => name} onChoose={onPick} currentId={value} />
    </PanelSection>
  );
}
