/*
 * Lists the pins of a map and, below, lets the author rename, link, open or remove the chosen one.
 * It keeps no state of its own: changes to the map go through edit as functions of the map, and
 * the choice goes back through onChoose and onRemove. The name box is keyed by the pin's id, so
 * choosing another pin mounts a new box, which also lets a new pin's box take the focus.
 */
import { type MapData, removePin, updatePin } from "@marlevo/core";
import { Button, EmptyText, Links, PanelSection } from "@marlevo/kit";
import type { RefObject } from "react";
import { FichaSelect } from "../../../../components/FichaSelect";
import { t } from "../../../../i18n/t";
import { useOpenFicha } from "../../useOpenFicha";
import { StoredText } from "../editor/StoredText";
import { ThingList } from "../editor/ThingList";
import type { BoardEdit, FindLinked } from "../editor/useBoard";
import type { NamedPin } from "./PinnedMap";

interface PinPanelProps {
  readonly pins: readonly NamedPin[];
  readonly linked: FindLinked;
  readonly edit: BoardEdit<MapData>;
  readonly chosenId: string | null;
  /** The pin that the author just placed and now names. */
  readonly nameId: string | undefined;
  /**
   * Whether the last try to place a pin was refused; it says nothing about the number of pins by
   * itself.
   */
  readonly isFull: boolean;
  /**
   * Points at the section with the details, which exists just while a chosen pin is found.
   */
  readonly details: RefObject<HTMLElement | null>;
  readonly onChoose: (id: string) => void;
  readonly onRemove: () => void;
}

export function PinPanel(props: PinPanelProps) {
  const { pins, linked, edit, chosenId, nameId, isFull, details, onChoose, onRemove } = props;
  const openFicha = useOpenFicha();
  // Searched for at each render, so an id whose pin has gone simply hides the details.
  const chosen = pins.find(({ id }) => id === chosenId);
  const ficha = linked(chosen?.nodeId);
  const rows = pins.map(({ id, name }) => ({ id, name: name || t("boards.map.unnamedPin") }));

  return (
    <>
      <PanelSection title={t("boards.map.pins")}>
        {isFull && (
          <p role="alert" className="mlv-field__error">
            {t("boards.map.full")}
          </p>
        )}
        {rows.length === 0 && <EmptyText>{t("boards.map.noPins")}</EmptyText>}
        {rows.length > 0 && <ThingList things={rows} chosenId={chosenId} onChoose={onChoose} />}
      </PanelSection>
      {chosen && (
        <section
          ref={details}
          aria-label={t("boards.map.details")}
          className="mlv-panel-section mlv-panel-section--bare"
        >
          <StoredText
            key={chosen.id}
            label={t("boards.map.pinName")}
            value={chosen.label}
            autoFocus={chosen.id === nameId}
            onFocus={({ currentTarget: box }) => chosen.id === nameId && box.select()}
            onSave={(label) => edit((map) => updatePin(map, chosen.id, { label }))}
          />
          <FichaSelect
            label={t("boards.map.ficha")}
            value={chosen.nodeId}
            preferKind="place"
            onChange={(nodeId) => edit((map) => updatePin(map, chosen.id, { nodeId }))}
          />
          <Links>
            {ficha && (
              <Button kind="link" onClick={() => void openFicha(ficha.id)}>
                {t("boards.map.openFicha")}
              </Button>
            )}
            <Button
              kind="link"
              onClick={() => {
                edit((map) => removePin(map, chosen.id));
                // Clears the choice, which would otherwise go on naming a pin that is no longer
                // there.
                onRemove();
              }}
            >
              {t("boards.map.removePin")}
            </Button>
          </Links>
        </section>
      )}
    </>
  );
}
