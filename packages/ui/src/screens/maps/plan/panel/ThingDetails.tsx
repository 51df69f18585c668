/*
 * Shows the details of the chosen thing, with a button that removes it. `chosen` holds no more
 * than a type and an id, so `controlsOf` looks the thing up on the floor in sight at each render
 * and hands it to the component for its type. Those components share `DetailsProps` and send their
 * changes back through `edit`; images go another way, through a plain patch function. When the
 * lookup finds nothing, the whole section disappears.
 */
import { findFloor, type MapImagePatch, removePlanItem, unitsPerMeter, updatePlanImage } from "@marlevo/core";
import { Button, Links, PanelSection } from "@marlevo/kit";
import type { ReactNode, RefObject } from "react";
import { t } from "../../../../i18n/t";
import { PlacedImageDetails } from "../../desk/PlacedImageDetails";
import type { PlanChange, PlanSession } from "../planSession";
import { FurnitureDetails } from "./FurnitureDetails";
import { LabelDetails } from "./LabelDetails";
import { OpeningDetails } from "./OpeningDetails";
import { RoomDetails } from "./RoomDetails";
import { StairsDetails } from "./StairsDetails";
import { WallDetails } from "./WallDetails";

/** What the details of anything on a floor work with. */
export interface DetailsProps<Thing> {
  readonly thing: Thing;
  readonly floorId: string;
  /**
   * The width of the whole plan, from which lengths and areas in metres are worked out.
   */
  readonly widthMeters: number;
  /** How many units of the canvas are a metre: authors measure in metres. */
  readonly units: number;
  /** Changes under one key are one step back. */
  readonly edit: (change: PlanChange, key?: string) => void;
}

interface ThingDetailsProps {
  readonly session: PlanSession;
  readonly details: RefObject<HTMLElement | null>;
}

/** The chosen thing: its measures, its look and where it leads. Nothing once it is gone. */
export function ThingDetails({ session, details }: ThingDetailsProps) {
  const { site, chosen, choose, edit } = session;
  // Comes out empty when the chosen id is not on this floor, for instance after the thing was
  // taken back, so a choice alone is not enough to show the section.
  const controls = controlsOf(session);
  if (!chosen || !controls) return null;
  // The key mounts the section anew for another thing, so text half typed in a field does not pass
  // over to it.
  return (
    <PanelSection ref={details} key={chosen.id} title={t("boards.sketch.details")}>
      {controls}
      <Links>
        <Button
          kind="link"
          onClick={() => {
            edit((plan) => removePlanItem(plan, site.floorId, chosen));
            // Without this the session would keep a ref to a thing that has left the plan.
            choose(null);
          }}
        >
          {t("boards.sketch.remove")}
        </Button>
      </Links>
    </PanelSection>
  );
}

function controlsOf({ data, site, chosen, choose, edit, newLabelId }: PlanSession): ReactNode {
  const { floorId, widthMeters } = site;
  const floor = findFloor(data.plan, floorId);
  const common = { floorId, widthMeters, units: unitsPerMeter(widthMeters), edit };
  // Compares ids alone; the type is already settled by the list that each case hands over.
  const find = <T extends { readonly id: string }>(things: readonly T[]) => things.find(({ id }) => id === chosen?.id);
  switch (chosen?.type) {
    case "wall": {
      const thing = find(floor.walls);
      return thing && <WallDetails thing={thing} {...common} />;
    }
    case "room": {
      const thing = find(floor.rooms);
      return thing && <RoomDetails thing={thing} {...common} />;
    }
    case "opening": {
      const thing = find(floor.openings);
      return thing && <OpeningDetails thing={thing} {...common} />;
    }
    case "stairs": {
      const thing = find(floor.stairs);
      return thing && <StairsDetails thing={thing} {...common} />;
    }
    // A copy is chosen as soon as it is reported, so the panel moves on from the original to it.
    case "item": {
      const thing = find(floor.items);
      return thing && <FurnitureDetails thing={thing} {...common} onCopied={(id) => choose({ type: "item", id })} />;
    }
    // `isNew` holds for the label whose id the session keeps as just placed.
    case "label": {
      const thing = find(floor.labels);
      return thing && <LabelDetails thing={thing} {...common} isNew={thing.id === newLabelId} />;
    }
    case "image": {
      const image = find(floor.images);
      // Binds the floor and the id here, so the shared image details need to know nothing of
      // plans. The key is passed on, so their changes can still be grouped into one step back.
      const change = (patch: MapImagePatch, key?: string) =>
        edit((plan) => updatePlanImage(plan, floorId, chosen.id, patch), key);
      return image && <PlacedImageDetails image={image} onChange={change} />;
    }
    default:
      return null;
  }
}
