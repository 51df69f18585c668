/*
 * Lets the author add a thing to the board, choose one from the list, and change, link or remove
 * the chosen one. Only the form for a new thing holds state of its own. Changes to the graph go to
 * `edit` as functions, which run on the newest data, and the result comes back through the props.
 * `onAdd` and `onRemove` tell the owner of `chosenId` to follow.
 */
import {
  addNode,
  type GraphData,
  MAX_TITLE,
  newId,
  newThingPlace,
  removeGraphNode,
  updateGraphNode,
} from "@marlevo/core";
import { Button, EmptyText, Field, Links, PanelSection, TextInput } from "@marlevo/kit";
import { type FormEvent, type RefObject, useRef, useState } from "react";
import { FichaSelect } from "../../../../components/FichaSelect";
import { t } from "../../../../i18n/t";
import { useUnsentTexts } from "../../../../state/useUnsentTexts";
import { useOpenFicha } from "../../useOpenFicha";
import { StoredText } from "../editor/StoredText";
import { ThingList } from "../editor/ThingList";
import type { BoardEdit, FindLinked } from "../editor/useBoard";
import { LinkSection } from "./LinkSection";

export interface GraphPanelProps {
  readonly boardId: string;
  readonly isTree: boolean;
  readonly data: GraphData;
  /** By the names that the author sees. */
  readonly things: readonly { readonly id: string; readonly name: string }[];
  readonly linked: FindLinked;
  readonly edit: BoardEdit<GraphData>;
  readonly chosenId: string | null;
  /**
   * Set on the section of the chosen thing, so that the owner can scroll to it.
   */
  readonly details: RefObject<HTMLElement | null>;
  /**
   * Called with the new id, and only after the thing has been accepted.
   */
  readonly onAdd: (id: string) => void;
  readonly onChoose: (id: string) => void;
  readonly onRemove: () => void;
}

export function GraphPanel(props: GraphPanelProps) {
  const { boardId, isTree, data, things, linked, edit, chosenId, details, onAdd, onChoose, onRemove } = props;
  const openFicha = useOpenFicha();
  // The id may outlive its thing, for instance when another device removed it. Then nothing is
  // found and the details are not shown.
  const chosen = data.nodes.find(({ id }) => id === chosenId);
  // Undefined both for a thing that was never tied and for one whose ficha no longer lives. In
  // both cases the field for its own name is offered.
  const ficha = linked(chosen?.nodeId);
  // The empty object leaves the prop out altogether for a network.
  const preferKind = isTree ? { preferKind: "character" } : {};

  // The name field has the thing's id as its key, so each thing gets a fresh field and a
  // half-typed name does not pass to the next one chosen.
  return (
    <>
      <PanelSection title={t(isTree ? "boards.graph.addPerson" : "boards.graph.addNode")}>
        <NewThing {...{ boardId, isTree, linked, edit, onAdd }} />
      </PanelSection>
      <PanelSection title={t("boards.graph.nodes", { count: things.length })}>
        {things.length === 0 && <EmptyText>{t("boards.graph.empty")}</EmptyText>}
        {things.length > 0 && <ThingList things={things} chosenId={chosenId} onChoose={onChoose} />}
      </PanelSection>
      {chosen && (
        <section
          ref={details}
          aria-label={t("boards.graph.details")}
          className="mlv-panel-section mlv-panel-section--bare"
        >
          {!ficha && (
            <StoredText
              key={chosen.id}
              label={t("boards.graph.name")}
              aria-label={t("boards.graph.nodeName")}
              value={chosen.label}
              onSave={(label) => edit((graph) => updateGraphNode(graph, chosen.id, { label }))}
            />
          )}
          <FichaSelect
            label={t("boards.graph.ficha")}
            value={chosen.nodeId}
            {...preferKind}
            onChange={(nodeId) => edit((graph) => updateGraphNode(graph, chosen.id, { nodeId }))}
          />
          {ficha && (
            <Links>
              <Button kind="link" onClick={() => void openFicha(ficha.id)}>
                {t("boards.map.openFicha")}
              </Button>
            </Links>
          )}
          <LinkSection isTree={isTree} links={data.links} things={things} edit={edit} chosenId={chosen.id} />
          <Links>
            <Button
              kind="link"
              onClick={() => {
                // The result is not asked for: the choice is cleared whether or not the edit
                // changed anything.
                edit((graph) => removeGraphNode(graph, chosen.id));
                onRemove();
              }}
            >
              {t("boards.graph.removeNode")}
            </Button>
          </Links>
        </section>
      )}
    </>
  );
}

type NewThingProps = Pick<GraphPanelProps, "boardId" | "isTree" | "linked" | "edit" | "onAdd">;

function NewThing({ boardId, isTree, linked, edit, onAdd }: NewThingProps) {
  // The key holds the board's id, so a name typed for one board does not turn up in the form of
  // another.
  const [{ name = "" }, setUnsent] = useUnsentTexts(`thing.${boardId}`);
  // Unlike the typed name, this is lost when the form goes away.
  const [fichaId, setFichaId] = useState<string | null>(null);
  const [isFull, setIsFull] = useState(false);
  const box = useRef<HTMLInputElement>(null);

  function add(event: FormEvent): void {
    event.preventDefault();
    // The title of a living ficha wins over the typed name. That name stays in the disabled box
    // and is there again when the ficha is deselected.
    const label = linked(fichaId ?? undefined)?.title ?? name;
    // Blanks alone add nothing, but a picked ficha is enough even without a name.
    if (!label.trim() && !fichaId) return;
    // Made out here and not inside the change, so that `onAdd` can pass it on.
    const id = newId();
    // Without a ficha there is no `nodeId` key at all: the name "Ada" gives just a label.
    const node = { label, ...(fichaId && { nodeId: fichaId }) };
    // Counted in the newest graph before the thing is in it: with three things there, the fourth
    // gets its place from 3.
    const added = edit((graph) => addNode(graph, { ...node, ...newThingPlace(graph.nodes.length) }, id));
    // `edit` gives false when the graph came back the same, which the form reports as a full
    // board. The next success takes the message away.
    setIsFull(!added);
    if (!added) return;
    // Emptied only after success, so that a refused name can be sent again.
    setUnsent({});
    setFichaId(null);
    onAdd(id);
    box.current?.focus();
  }

  return (
    <form className="mlv-board-form" onSubmit={add}>
      <Field label={t("boards.graph.name")} error={isFull ? t("boards.graph.full") : undefined}>
        <TextInput
          own
          ref={box}
          aria-label={t("boards.graph.newName")}
          maxLength={MAX_TITLE}
          disabled={fichaId !== null}
          value={name}
          onChange={(event) => setUnsent({ name: event.currentTarget.value })}
        />
      </Field>
      <FichaSelect
        label={t("boards.graph.fromFicha")}
        value={fichaId}
        {...(isTree && { preferKind: "character" })}
        onChange={setFichaId}
      />
      <Button type="submit">{t(isTree ? "boards.graph.addPersonButton" : "boards.graph.addNodeButton")}</Button>
    </form>
  );
}
