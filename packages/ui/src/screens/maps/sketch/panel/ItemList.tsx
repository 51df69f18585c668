/*
 * Lists the things on a map by kind and name and reports which one was picked. Each reference is
 * flattened to a string such as "mark:m1" for the list, and parseRef turns it back into a
 * reference on the way out. The chosen reference is written in the same form, so the list can
 * match it.
 */
import type { SketchData, SketchMark, SketchRef } from "@marlevo/core";
import { EmptyText, PanelSection } from "@marlevo/kit";
import { memo } from "react";
import { t } from "../../../../i18n/t";
import { ThingList } from "../../../lore/boards/editor/ThingList";
import { parseRef } from "../sketchSession";

interface ItemListProps {
  readonly data: SketchData;
  readonly nameOf: (mark: SketchMark) => string;
  readonly chosen: SketchRef | null;
  readonly onChoose: (ref: SketchRef) => void;
}

/** Everything on the map by name, so that it can be found without the pointer. */
export const ItemList = memo(function ItemList({ data, nameOf, chosen, onChoose }: ItemListProps) {
  const things = thingsOf(data, nameOf);
  return (
    <PanelSection title={t("boards.sketch.items")}>
      {things.length === 0 ? (
        <EmptyText>{t("boards.sketch.noItems")}</EmptyText>
      ) : (
        <ThingList
          things={things}
          chosenId={chosen && `${chosen.type}:${chosen.id}`}
          onChoose={(id) => {
            const ref = parseRef(id);
            // A string that gives no reference is dropped, so onChoose gets none but real
            // references.
            if (ref) onChoose(ref);
          }}
        />
      )}
    </PanelSection>
  );
});

/**
 * The order is fixed by type, then by the order within the map. Marks are named through nameOf and
 * not by their own label. Shapes and paths without a name show their kind alone, while the other
 * types get the word for unnamed.
 */
function thingsOf({ shapes, paths, marks, labels, images }: SketchData, nameOf: (mark: SketchMark) => string) {
  const unnamed = t("boards.sketch.unnamed");
  return [
    ...shapes.map(({ id, kind, name }) => thing("shape", id, t(`boards.sketch.kinds.${kind}`), name)),
    ...paths.map(({ id, kind, name }) => thing("path", id, t(`boards.sketch.kinds.${kind}`), name)),
    ...marks.map((mark) => thing("mark", mark.id, t(`boards.sketch.kinds.${mark.kind}`), nameOf(mark) || unnamed)),
    ...labels.map(({ id, text }) => thing("label", id, t("boards.sketch.text"), text || unnamed)),
    ...images.map(({ id, name }) => thing("image", id, t("boards.images.image"), name || unnamed)),
  ];
}

/**
 * The id has to keep the form used for chosenId above. A town called Ibarz reads "Pueblo: Ibarz"
 * in Spanish, and an empty name leaves the kind without a colon.
 */
function thing(type: SketchRef["type"], id: string, kind: string, name: string) {
  return { id: `${type}:${id}`, name: name ? `${kind}: ${name}` : kind };
}
