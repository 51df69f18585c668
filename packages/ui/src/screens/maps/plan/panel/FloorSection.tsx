/*
 * Moves, renames, copies and removes the floor that is in sight. Each button that changes the list
 * of floors first edits the plan and then calls chooseFloor, so the choice follows the change.
 * Buttons are switched off at the ends of the list, at MAX_FLOORS and when a single floor is left.
 */
import { duplicateFloor, MAX_FLOORS, moveFloor, newId, removeFloor, renameFloor } from "@marlevo/core";
import { BackIcon, Button, ForwardIcon, IconButton, Links, PanelSection } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import type { PlanSession } from "../planSession";

/** What can be done with the floor in sight as a whole. */
export function FloorSection({ session }: { readonly session: PlanSession }) {
  const { data, site, floor, stage, edit, chooseFloor } = session;
  const { floorId } = site;
  // With three floors, 0 switches off the first button and 2 the second. The order matters to the
  // drawing as well: PlanDrawing lets the floor at the index before this one shine through.
  const place = data.plan.floors.findIndex(({ id }) => id === floorId);

  function copy(): void {
    // Made outside the edit, so that the copy and the choice after it use the same id.
    const id = newId();
    edit((plan) => duplicateFloor(plan, floorId, id));
    chooseFloor(id);
  }

  // The name field is keyed by the floor, so choosing another one mounts a new field instead of
  // carrying over what was typed for the last.
  return (
    <PanelSection
      title={t("boards.plan.floors")}
      controls={
        <>
          <IconButton
            icon={<BackIcon />}
            label={t("boards.plan.floorUp")}
            disabled={place === 0}
            onClick={() => moveBy(-1)}
          />
          <IconButton
            icon={<ForwardIcon />}
            label={t("boards.plan.floorDown")}
            disabled={place === data.plan.floors.length - 1}
            onClick={() => moveBy(1)}
          />
        </>
      }
    >
      <StoredText
        key={floorId}
        label={t("boards.plan.floorName")}
        value={floor.name}
        maxLength={60}
        onSave={(name) => edit((plan) => renameFloor(plan, floorId, name))}
      />
      <Links>
        <Button kind="link" disabled={data.plan.floors.length === MAX_FLOORS} onClick={copy}>
          {t("boards.plan.copyFloor")}
        </Button>
        <Button
          kind="link"
          disabled={data.plan.floors.length === 1}
          onClick={() => {
            // The id comes from this render, so it still names the floor that was in sight at the
            // click.
            edit((plan) => removeFloor(plan, floorId));
            chooseFloor("");
            stage.current?.focus({ preventScroll: true }); // the last floor can't go, and switches the button off
          }}
        >
          {t("boards.plan.removeFloor")}
        </Button>
      </Links>
    </PanelSection>
  );

  /** The moved floor stays in sight. */
  function moveBy(by: number): void {
    edit((plan) => moveFloor(plan, floorId, by));
    chooseFloor(floorId);
  }
}
