/*
 * Lists the links between things on the plan and nodes of the story, whatever floor they lie on.
 * Each line has two buttons: one goes to the thing through `find`, which is also given its floor,
 * and the other opens the node. With no links the whole section is left out.
 */
import { planLinks } from "@marlevo/core";
import { Button, PanelSection } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { useLinked } from "../../../lore/boards/editor/useBoard";
import { useOpenFicha } from "../../../lore/useOpenFicha";
import type { PlanSession } from "../planSession";
import { nameOfThing } from "../thingNames";

/** What happens where, on all floors. */
export function PlanStories({ session }: { readonly session: PlanSession }) {
  const { data, find } = session;
  // When this finds no node for an id, the line stays, with its second button disabled and "…" for
  // a title.
  const linked = useLinked();
  const open = useOpenFicha();
  // The arguments come as one tuple, so testing `type` also tells TypeScript which thing it holds.
  const links = planLinks(data.plan, (...[type, thing]) => {
    if (type === "room") return nameOfThing.room(thing);
    return type === "opening" ? nameOfThing.opening(thing) : nameOfThing.item(thing);
  });
  // Has to stay below the hooks, which React needs in the same order at each render.
  if (links.length === 0) return null;
  return (
    <PanelSection title={t("boards.plan.stories")}>
      <ul aria-label={t("boards.plan.stories")} className="mlv-plan-stories">
        {links.map(({ floorId, floorName, ref, name, nodeId }) => (
          <li key={ref.id}>
            <Button kind="link" onClick={() => find(ref, floorId)}>
              {`${floorName} · ${name}`}
            </Button>
            <Button kind="link" disabled={!linked(nodeId)} onClick={() => void open(nodeId)}>
              {t("boards.plan.openNode", { title: linked(nodeId)?.title ?? "…" })}
            </Button>
          </li>
        ))}
      </ul>
    </PanelSection>
  );
}
