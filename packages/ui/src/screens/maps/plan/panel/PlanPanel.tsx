/*
 * Puts the side panel of a plan together from one `session`: what the active tool places, the
 * chosen thing, the floor, the whole plan, the stories and the list of things. It keeps no plan
 * data of its own; the sections get the session or parts of it and report changes back through its
 * functions.
 */
import { type ReactNode, useEffect, useRef } from "react";
import { MapImagePicker } from "../../desk/MapImagePicker";
import { usePickImage } from "../../desk/usePickImage";
import type { PlanSession } from "../planSession";
import { FloorSection } from "./FloorSection";
import { PlanPalette } from "./PlanPalette";
import "./PlanPanel.css";
import { PlanStories } from "./PlanStories";
import { PlanThings } from "./PlanThings";
import { ThingDetails } from "./ThingDetails";
import { WholePlan } from "./WholePlan";

interface PlanPanelProps {
  readonly session: PlanSession;
  /** Stands below what holds for the whole plan. */
  readonly children: ReactNode;
}

/** All that can be said about a plan, and everything on it without the pointer. */
export function PlanPanel({ session, children }: PlanPanelProps) {
  const { data, site, tool, chosen, find, itemKind, setItemKind, image } = session;
  // Filled by `ThingDetails` and null while that shows nothing, hence the optional call in the
  // effect.
  const details = useRef<HTMLElement>(null);
  const pickImage = usePickImage(session.setImage);
  const chosenId = chosen?.id;
  // Placing leaves the palette under the pointer.
  useEffect(() => {
    // Depends on the id and not on `chosen`, so an edit to the same thing does not scroll the
    // panel again.
    if (chosenId && tool === "select") details.current?.scrollIntoView({ block: "start" });
  }, [chosenId, tool]);
  return (
    <>
      {tool === "item" && <PlanPalette value={itemKind} onPick={setItemKind} />}
      {tool === "image" && <MapImagePicker value={image?.assetId ?? null} onPick={pickImage} />}
      <ThingDetails session={session} details={details} />
      <FloorSection session={session} />
      <WholePlan session={session} />
      {children}
      <PlanStories session={session} />
      <PlanThings plan={data.plan} site={site} chosen={chosen} onChoose={find} />
    </>
  );
}
