/*
 * Lists the things of the floor in sight as named lines and reports a pick as a `PlanRef`.
 * `thingsOf` writes each id as `type:id`, the chosen ref is put in the same form to mark its line,
 * and `parseRef` takes a picked id apart again.
 */
import { findFloor, type Plan, type PlanRef, planCount, type Site } from "@marlevo/core";
import { EmptyText, PanelSection } from "@marlevo/kit";
import { memo } from "react";
import { t } from "../../../../i18n/t";
import { ThingList } from "../../../lore/boards/editor/ThingList";
import { parseRef } from "../planSession";
import { thingsOf } from "../thingNames";

interface PlanThingsProps {
  readonly plan: Plan;
  readonly site: Site;
  readonly chosen: PlanRef | null;
  readonly onChoose: (ref: PlanRef) => void;
}

/** Everything on the floor by name, so that it can be found without the pointer. */
export const PlanThings = memo(function PlanThings({ plan, site, chosen, onChoose }: PlanThingsProps) {
  // Covers one floor, while the count above the list is taken from the whole plan.
  const things = thingsOf(findFloor(plan, site.floorId), site.widthMeters);
  return (
    <PanelSection title={t("boards.sketch.items")}>
      <p className="mlv-small">{t("boards.plan.count", { count: planCount(plan) })}</p>
      {things.length === 0 ? (
        <EmptyText>{t("boards.plan.noItems")}</EmptyText>
      ) : (
        <ThingList
          things={things}
          chosenId={chosen && `${chosen.type}:${chosen.id}`}
          onChoose={(id) => {
            // Undefined for an id without a known type, and then nothing is chosen.
            const ref = parseRef(id);
            if (ref) onChoose(ref);
          }}
        />
      )}
    </PanelSection>
  );
});
