/*
 * Shows the controls for the one thing chosen on the sketch, whatever its type, and nothing when
 * there is no such thing. The reference in the session holds only a type and an id, so the thing
 * itself is looked up in the shown map on each render and handed to the panel for its type.
 * Changes go back through the session's edit as functions from map to map. Removal takes the thing
 * out of the map and then clears the choice.
 */
import { removeItem, type SketchData, type SketchRef, updateImage } from "@marlevo/core";
import { Button, Links, PanelSection } from "@marlevo/kit";
import { useEffect, useRef } from "react";
import { t } from "../../../../i18n/t";
import { PlacedImageDetails } from "../../desk/PlacedImageDetails";
import type { SketchSession } from "../sketchSession";
import { LabelDetails } from "./LabelDetails";
import { MarkDetails } from "./MarkDetails";
import { PathDetails } from "./PathDetails";
import { ShapeDetails } from "./ShapeDetails";
import { useNestedMaps } from "./useNestedMaps";

/** All that can be said about the chosen thing. */
export function ChosenDetails({ session }: { readonly session: SketchSession }) {
  const { shown, chosen, choose, edit, tool } = session;
  const nested = useNestedMaps(session);
  const section = useRef<HTMLElement>(null);
  // Type and id together, as in "shape:a1", tell two things apart even if they share an id across
  // types. It stays null while nothing is chosen. As the key of the wrapper below, it remounts the
  // controls for another thing, so no half-typed text or other local state carries over.
  const key = chosen && `${chosen.type}:${chosen.id}`;
  // Placing leaves the palette under the pointer.
  useEffect(() => {
    // The tool counts too: going back to "select" with a thing still chosen scrolls to its details
    // then.
    if (key && tool === "select") section.current?.scrollIntoView({ block: "start" });
  }, [key, tool]);
  const details = chosen && detailsOf(chosen, shown);
  // The hooks stand above this return because React needs them in the same order on each render.
  // It also covers a reference whose thing is no longer in the map.
  if (!details) return null;

  return (
    <PanelSection ref={section} title={t("boards.sketch.details")}>
      <div key={key} className="mlv-map-details">
        {details}
        <Links>
          <Button
            kind="link"
            onClick={() => {
              edit((map) => removeItem(map, chosen));
              // Lets go of the reference, which would otherwise point at a thing that has just
              // been taken out.
              choose(null);
            }}
          >
            {t("boards.sketch.remove")}
          </Button>
        </Links>
      </div>
    </PanelSection>
  );

  // Gives null or undefined when nothing is chosen or found, which the caller treats alike. Being
  // a function declaration, it is hoisted and can be used above the return that precedes it.
  function detailsOf({ type, id }: SketchRef, data: SketchData) {
    switch (type) {
      case "shape": {
        const shape = data.shapes.find((each) => each.id === id);
        return shape && <ShapeDetails session={session} shape={shape} nested={nested} />;
      }
      case "path": {
        const path = data.paths.find((each) => each.id === id);
        return path && <PathDetails session={session} path={path} />;
      }
      case "mark": {
        const mark = data.marks.find((each) => each.id === id);
        return mark && <MarkDetails session={session} mark={mark} nested={nested} />;
      }
      case "label": {
        const label = data.labels.find((each) => each.id === id);
        return label && <LabelDetails session={session} label={label} />;
      }
      case "image": {
        const image = data.images.find((each) => each.id === id);
        return (
          image && (
            <PlacedImageDetails
              image={image}
              onChange={(patch, joinKey) => edit((map) => updateImage(map, id, patch), joinKey)}
            />
          )
        );
      }
    }
  }
}
